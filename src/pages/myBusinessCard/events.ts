import type { BusinessCard } from '@/common/api/types/system'

declare module '@/runtime' {
  interface AppEvents {
    /** The business card was edited, or has a new QR code. */
    onRefreshBusinessCard: []
    /**
     * The business card has a new QR code. The open form updates only the codes, because the user may have changed other
     * fields.
     */
    onRefresCardEdit: [codes: Pick<BusinessCard, 'qrcodePic' | 'enterpriseQrcodePic'>]
  }
  interface OpenerData {
    'pages/myBusinessCard/myBusinessCardQRCode': BusinessCard
  }
}
