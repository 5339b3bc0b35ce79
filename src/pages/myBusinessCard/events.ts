import type { BusinessCard } from '@/common/api/types/system'

declare module '@/runtime' {
  interface AppEvents {
    /** The business card was edited, or has a new QR code. */
    onRefreshBusinessCard: []
    /**
     * The user has uploaded a new QR code for their business card. If the form for the card is open, it updates only the QR
     * codes, because the user may have changed other fields.
     */
    onRefresCardEdit: [codes: Pick<BusinessCard, 'qrcodePic' | 'enterpriseQrcodePic'>]
  }
  interface OpenerData {
    'pages/myBusinessCard/myBusinessCardQRCode': BusinessCard
  }
}
