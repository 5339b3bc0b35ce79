import { getAppAuctionDetails, getAuctionRecord } from '@/common/api/module/auctionManage'
import { inBackground } from '@/common/api/request'
import type { AuctionOperation } from '@/common/api/types/auctionManage'
import { dash } from '@/components/cards/text'

/** For `useSave({ once })` of a car's result: its send-outs tell their state. */
export async function resultsLike({ id, auctionStatus }: AuctionOperation) {
  const { data: entry } = await getAppAuctionDetails({ id })
  if (!entry) return
  const { data } = await inBackground(() => getAuctionRecord({ vehicleId: entry.vehicleId }), true)
  return data
    ?.filter(sent => Number(sent.auctionStatus) === auctionStatus)
    .map(sent => ({
      says: `${sent.auctionStatusName ?? ''} 保留价${dash(sent.reservePrice, '元')}`,
      at: sent.sendTime,
    }))
}
