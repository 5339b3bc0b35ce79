/** Brackets, backslash and bar don't count; a blank does. */
const special = /[~!@ #$%^&*()_+`\-={}:";'<>?,./]/

/** What is wrong with a new password, if anything: the one rule of the app. `missing` is said of an empty one. */
export function getNewPasswordError(password: string, missing = '请输入密码'): string {
  if (!password) return missing
  if (password.length < 8) return '密码长度不少于8位'
  const isStrong = [/^.{8,16}$/, /[A-Za-z]/, /[0-9]/, special].every(part => part.test(password))
  return isStrong ? '' : '密码应为8-16位由字母、数字和特殊符号组成'
}
