import { pinyinDictionary } from './pinyinDictionary'

/**
 * Turns Chinese names into Latin letters, by which lists are ordered. It brings its dictionary along: import it
 * where it is needed, with `await import('./toPinyin')`.
 */
class ToPinyin {
  private static instance?: ToPinyin

  /** The capitals of what `chineseToPinYin` made: one for a character, all letters of a Latin word. */
  chineseToInitials(text: string): string {
    return text.replace(/[^A-Z]/g, '')
  }

  /** "张三a1" becomes "ZhangSanA1"; what is neither a known character nor a letter or digit is left out. */
  chineseToPinYin(text: string): string {
    return text.replace(/./gsu, char =>
      /[a-z\d]/i.test(char) ? char.toUpperCase() : this.arraySearch(char) || '',
    )
  }

  arraySearch(char: string): string | false {
    const entry = Object.entries(pinyinDictionary).find(([, chars]) => chars.includes(char))
    return entry ? this.ucfirst(entry[0]) : false
  }

  ucfirst(syllable: string): string {
    return syllable.charAt(0).toUpperCase() + syllable.slice(1)
  }

  static getInstance(): ToPinyin {
    return (this.instance ??= new ToPinyin())
  }
}

export const toPinyin = ToPinyin.getInstance()
