import { bookOnce } from '@/blocks/form/once'
import { getAppAuctionDetails, getAuctionRecord } from '@/common/api/module/auctionManage'
import { inBackground } from '@/common/api/request'
import type { AuctionOperation } from '@/common/api/types/auctionManage'
import { dash } from '@/components/cards/text'

/**
 * For `useSave({ once })`: a result that was sent and not answered stands in the car's send-outs, which tell their state.
 */
export const resultOnce = (operation: () => AuctionOperation) =>
  bookOnce({
    form: operation,
    async rows() {
      const { data: entry } = await getAppAuctionDetails({ id: operation().id })
      if (!entry) return
      const { data } = await inBackground(() => getAuctionRecord({ vehicleId: entry.vehicleId }), true)
      // The same send-out in another state is news.
      return data?.map(sent => ({ ...sent, id: `${sent.id}-${sent.auctionStatus}` }))
    },
    isIt: ({ auctionStatus }, sent) => Number(auctionStatus) === sent.auctionStatus,
    says: ({ auctionStatusName, reservePrice }) =>
      `${auctionStatusName ?? ''} 保留价${dash(reservePrice, '元')}`,
  })
