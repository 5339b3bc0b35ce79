import type { BusinessCard } from '@/common/api/types/system'

declare module '@/runtime' {
  interface AppEvents {
    onRefreshBusinessCard: []
    /** The codes of the card are others now: for its form, whose other fields stay as they are. */
    onRefresCardEdit: [codes: Pick<BusinessCard, 'qrcodePic' | 'enterpriseQrcodePic'>]
  }
  interface OpenerData {
    'pages/myBusinessCard/myBusinessCardQRCode': BusinessCard
  }
}
