import { reactive } from 'vue'
import { getQrCode } from '@/common/api/module/carManage'
import type { QrCodeQuery } from '@/common/api/types/carManage'

export type Platform = QrCodeQuery['qrCodeType']

declare module '@/runtime' {
  interface AppEvents {
    /** The user has chosen whether the QR code on a poster opens the mini program in WeChat or in Douyin. */
    onChangePlatform: [platform: Platform]
  }
}

/** Loads the QR codes that open the mini program, and keeps them while the screen is open. */
export function useMiniProgramCodes() {
  const codeUrls = reactive(new Map<string, string>())
  const requests = new Map<string, Promise<string>>()
  const getKey = ({ busId, busType, qrCodeType }: QrCodeQuery) => [busId, busType, qrCodeType].join()

  /** Returns the URL of a QR code. Each code is loaded only once. If this fails, the next call tries again. */
  function loadCode(query: QrCodeQuery): Promise<string> {
    const key = getKey(query)
    const previousRequest = requests.get(key)
    if (previousRequest) return previousRequest
    const request = getQrCode(query).then(({ data: codeUrl }) => {
      if (!codeUrl) throw new Error('The server has returned no QR code')
      codeUrls.set(key, codeUrl)
      return codeUrl
    })
    requests.set(key, request)
    request.catch(() => requests.delete(key))
    return request
  }
  /** Returns the URL of a QR code that has been loaded, otherwise an empty text. */
  const getCodeUrl = (query: QrCodeQuery) => codeUrls.get(getKey(query)) ?? ''
  return { loadCode, getCodeUrl }
}

export type MiniProgramCodes = ReturnType<typeof useMiniProgramCodes>
