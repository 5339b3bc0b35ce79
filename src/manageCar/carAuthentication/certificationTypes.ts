import { CarCertification } from '@/common/api/types/carManage'

/** The options for who has certified a car: the manufacturer or the institution. */
export const certificationTypes = [
  { code: CarCertification.manufacturer, name: '厂家认证' },
  { code: CarCertification.institution, name: '机构认证' },
]
