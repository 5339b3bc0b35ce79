import { getAppAuctionDetails, getAuctionRecord } from '@/common/api/module/auctionManage'
import { requestInBackground } from '@/common/api/request'
import type { AuctionOperation } from '@/common/api/types/auctionManage'

/**
 * Finds auction records of the car that already have this result. If the response to a save was lost, the server may
 * have saved the result.
 */
export async function findExistingResults({ id, auctionStatus }: AuctionOperation) {
  const { data: auction } = await getAppAuctionDetails({ id })
  if (!auction) return
  const { vehicleId } = auction
  // `regionDisabled` means that the selected region doesn't restrict the records.
  const { data: records } = await requestInBackground(
    () => getAuctionRecord({ vehicleId, regionDisabled: true }),
    { hideErrorToast: true },
  )
  return records
    ?.filter(record => Number(record.auctionStatus) === auctionStatus)
    .map(record => ({ summary: `${record.auctionStatusName ?? ''} 发拍时间${record.sendTime}` }))
}

/** Waits for half a second after a save. Until then the server may still return the previous status of the car. */
export const waitForNewStatus = () => new Promise<void>(resolve => setTimeout(resolve, 500))
