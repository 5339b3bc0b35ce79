type Text = string | null | undefined

const provinces = '京津沪渝冀豫云辽黑湘皖鲁新苏浙赣鄂桂甘晋蒙陕吉闽贵粤青藏川宁琼使领'
/** I and O are left out: they read like digits. */
const serial = '0-9A-HJ-NP-Z'

const ordinaryPlate = new RegExp(`^[${provinces}][A-Z][${serial}]{4}[${serial}挂学警港澳]$`)
const newEnergyPlate = new RegExp(`^[${provinces}][A-Z](\\d{5}[A-Z]|[A-Z][${serial}]\\d{4})$`)

const test = (pattern: RegExp, text: Text) => !!text && pattern.test(text)

/** Stands in the place of a plate until the car has one. */
export const noPlateText = '未上牌'
export const checkCarNum = (plate: Text) => test(ordinaryPlate, plate) || test(newEnergyPlate, plate)
export const checkVIN = (vin: Text) => test(/^[0-9A-HJ-NPR-Z]{17}$/, vin)
/** The VIN in a text that was copied with its label or with blanks; else what could belong to one. */
export function extractVin(text: string): string {
  const plain = text.normalize('NFKC')
  const whole = /(^|[^A-Z\d])([0-9A-HJ-NPR-Z]{17})(?![A-Z\d])/i.exec(plain)?.[2]
  return whole ?? plain.replace(/[^A-Z\d]/gi, '').slice(0, 17)
}

export const isPhone = (phone: Text) => test(/^1[3-9]\d{9}$/, phone)
/** A landline with optional area code and extension, a hotline (400-820-8888), or a mobile number. */
export const isTel = (phone: Text) =>
  isPhone(phone) || test(/^((\d{3,4}-)?\d{7,8}|[48]00(-?\d){7})([-转]\d{1,5})?$/, phone)
export const checkIDCard = (number: Text) => test(/^(\d{15}|\d{17}[\dXx])$/, number)
export const isEmail = (address: Text) => test(/^[\w-]+(\.[\w-]+)*@[\w-]+(\.[\w-]+)+$/, address)
