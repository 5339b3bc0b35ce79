type Text = string | null | undefined

const provinces = '京津沪渝冀豫云辽黑湘皖鲁新苏浙赣鄂桂甘晋蒙陕吉闽贵粤青藏川宁琼使领'
/** Digits and letters of a plate number. I and O are not used, because they look like 1 and 0. */
const plateCharacters = '0-9A-HJ-NP-Z'

const ordinaryPlate = new RegExp(`^[${provinces}][A-Z][${plateCharacters}]{4}[${plateCharacters}挂学警港澳]$`)
const newEnergyPlate = new RegExp(`^[${provinces}][A-Z](\\d{5}[A-Z]|[A-Z][${plateCharacters}]\\d{4})$`)

const matches = (pattern: RegExp, text: Text) => !!text && pattern.test(text)

/** Shown instead of the plate number if a car has no plate yet. */
export const noPlateText = '未上牌'
/** Whether a text is a valid plate number. */
export const checkCarNum = (plate: Text) => matches(ordinaryPlate, plate) || matches(newEnergyPlate, plate)
/** Whether a text is a valid VIN: 17 digits and capital letters, without I, O and Q. */
export const checkVIN = (vin: Text) => matches(/^[0-9A-HJ-NPR-Z]{17}$/, vin)
/**
 * Finds the VIN in a copied text, which may also contain a label or spaces. Without a complete VIN, returns the first 17
 * letters and digits.
 */
export function extractVin(text: string): string {
  const normalized = text.normalize('NFKC')
  const vin = /(^|[^A-Z\d])([0-9A-HJ-NPR-Z]{17})(?![A-Z\d])/i.exec(normalized)?.[2]
  return vin ?? normalized.replace(/[^A-Z\d]/gi, '').slice(0, 17)
}

/** Whether a text is a mobile phone number. */
export const isPhone = (phone: Text) => matches(/^1[3-9]\d{9}$/, phone)
/** Whether a text is a phone number: mobile, hotline (400-820-8888), or landline with optional area code and extension. */
export const isTel = (phone: Text) =>
  isPhone(phone) || matches(/^((\d{3,4}-)?\d{7,8}|[48]00(-?\d){7})([-转]\d{1,5})?$/, phone)
/** Whether a text is a valid number of a Chinese identity card. */
export const checkIDCard = (number: Text) => matches(/^(\d{15}|\d{17}[\dXx])$/, number)
export const isEmail = (address: Text) => matches(/^[\w-]+(\.[\w-]+)*@[\w-]+(\.[\w-]+)+$/, address)
