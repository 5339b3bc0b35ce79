import { getAppAuctionDetails, getAuctionRecord } from '@/common/api/module/auctionManage'
import { requestInBackground } from '@/common/api/request'
import type { AuctionOperation } from '@/common/api/types/auctionManage'

/** For `useSave({ once })` of a car's result: its send-outs tell their state. */
export async function findExistingResults({ id, auctionStatus }: AuctionOperation) {
  const { data: entry } = await getAppAuctionDetails({ id })
  if (!entry) return
  const { data } = await requestInBackground(
    () => getAuctionRecord({ vehicleId: entry.vehicleId, regionDisabled: true }),
    true,
  )
  return data
    ?.filter(sent => Number(sent.auctionStatus) === auctionStatus)
    .map(sent => ({ summary: `${sent.auctionStatusName ?? ''} 发拍时间${sent.sendTime}` }))
}

/** The auction passes a result on: asked at once, it still tells the former state. */
export const waitForNewStatus = () => new Promise<void>(resolve => setTimeout(resolve, 500))
