import { getAppAuctionDetails, getAuctionRecord } from '@/common/api/module/auctionManage'
import { requestInBackground } from '@/common/api/request'
import type { AuctionOperation } from '@/common/api/types/auctionManage'

/**
 * If the response to a save was lost, finds the auction records of the car that have the result which the user has
 * sent, because the server may have saved it.
 */
export async function findExistingResults({ id, auctionStatus }: AuctionOperation) {
  const { data: auction } = await getAppAuctionDetails({ id })
  if (!auction) return
  const { vehicleId } = auction
  const { data: records } = await requestInBackground(
    () => getAuctionRecord({ vehicleId, regionDisabled: true }),
    { hideErrorToast: true },
  )
  return records
    ?.filter(record => Number(record.auctionStatus) === auctionStatus)
    .map(record => ({ summary: `${record.auctionStatusName ?? ''} 发拍时间${record.sendTime}` }))
}

/** Waits after a result was saved, because the server returns the previous status for up to half a second. */
export const waitForNewStatus = () => new Promise<void>(resolve => setTimeout(resolve, 500))
