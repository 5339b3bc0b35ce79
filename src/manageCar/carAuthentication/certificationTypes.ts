/** Who certifies a car. */
export const certificationTypes = [
  { code: 1, name: '厂家认证' },
  { code: 2, name: '机构认证' },
]
