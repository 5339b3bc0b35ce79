import { reactive } from 'vue'
import { getQrCode } from '@/common/api/module/carManage'
import type { QrCodeQuery } from '@/common/api/types/carManage'

export type Platform = QrCodeQuery['qrCodeType']

declare module '@/runtime' {
  interface AppEvents {
    /** Whose mini program the code on a poster is to open. */
    onChangePlatform: [platform: Platform]
  }
}

/** The mini-program codes of a screen's shares: each is asked for once, and again only if it did not come. */
export function useMiniProgramCodes() {
  const held = reactive(new Map<string, string>())
  const asked = new Map<string, Promise<string>>()
  const keyOf = ({ busId, busType, qrCodeType }: QrCodeQuery) => [busId, busType, qrCodeType].join()

  function loadCode(query: QrCodeQuery): Promise<string> {
    const key = keyOf(query)
    const question =
      asked.get(key) ??
      getQrCode(query).then(({ data }) => {
        if (!data) throw new Error('no code')
        held.set(key, data)
        return data
      })
    asked.set(key, question)
    question.catch(() => asked.delete(key))
    return question
  }
  /** The address of the code's picture, empty until it is there. */
  const getCodeUrl = (query: QrCodeQuery) => held.get(keyOf(query)) ?? ''
  return { loadCode, getCodeUrl }
}

export type MiniProgramCodes = ReturnType<typeof useMiniProgramCodes>
