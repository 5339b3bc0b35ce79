import { getAppAuctionDetails, getAuctionRecord } from '@/common/api/module/auctionManage'
import { requestInBackground } from '@/common/api/request'
import type { AuctionOperation } from '@/common/api/types/auctionManage'

/** The `findExisting` for a result of an auction. Returns the auction records of the car that have this result already. */
export async function findExistingResults({ id, auctionStatus }: AuctionOperation) {
  const { data: auction } = await getAppAuctionDetails({ id })
  if (!auction) return
  const { data } = await requestInBackground(
    () => getAuctionRecord({ vehicleId: auction.vehicleId, regionDisabled: true }),
    true,
  )
  return data
    ?.filter(record => Number(record.auctionStatus) === auctionStatus)
    .map(record => ({ summary: `${record.auctionStatusName ?? ''} 发拍时间${record.sendTime}` }))
}

/** Waits after a result was saved, because the server returns the previous status for up to half a second. */
export const waitForNewStatus = () => new Promise<void>(resolve => setTimeout(resolve, 500))
