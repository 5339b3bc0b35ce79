/** A password needs at least one of these special characters. A space counts, but "[", "]", "\" and "|" don't. */
const specialCharacter = /[~!@ #$%^&*()_+`\-={}:";'<>?,./]/

/**
 * Half of a character outside of the basic plane of Unicode, such as an emoji. `encryption` doesn't encode these
 * characters as UTF-8, so the user could never sign in with the new password.
 */
const surrogate = /[\ud800-\udfff]/

/** Returns the error text for a new password, or "" if it is valid. An empty password returns `emptyError`. */
export function getNewPasswordError(password: string, emptyError = '请输入密码'): string {
  if (!password) return emptyError
  if (password.length < 8) return '密码长度不少于8位'
  const isStrong = [/^.{8,16}$/, /[A-Za-z]/, /[0-9]/, specialCharacter].every(rule => rule.test(password))
  const isValid = isStrong && !surrogate.test(password)
  return isValid ? '' : '密码应为8-16位由字母、数字和特殊符号组成'
}
