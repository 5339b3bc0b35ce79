/** The options for who has certified a car: the manufacturer or the institution. */
export const certificationTypes = [
  { code: 1, name: '厂家认证' },
  { code: 2, name: '机构认证' },
]
