import { pinyinDictionary } from './pinyinDictionary'

/**
 * Converts Chinese names to Latin letters, so that lists can be grouped by the first letter. The dictionary is large, so
 * load this module only when it is needed: `await import('./toPinyin')`.
 */
class ToPinyin {
  private static instance?: ToPinyin

  /**
   * Returns the capital letters of a text that `chineseToPinYin` has returned: "ZhangSan" gives "ZS". Latin words keep
   * all letters, because `chineseToPinYin` has capitalized them.
   */
  chineseToInitials(text: string): string {
    return text.replace(/[^A-Z]/g, '')
  }

  /** Converts "张三a1" to "ZhangSanA1". Drops unknown Chinese characters, punctuation and spaces. */
  chineseToPinYin(text: string): string {
    return text.replace(/./gsu, char =>
      /[a-z\d]/i.test(char) ? char.toUpperCase() : this.arraySearch(char) || '',
    )
  }

  /** Returns the pinyin of a Chinese character, such as "Zhang". Returns false if the dictionary lacks it. */
  arraySearch(char: string): string | false {
    const entry = Object.entries(pinyinDictionary).find(([, chars]) => chars.includes(char))
    return entry ? this.ucfirst(entry[0]) : false
  }

  ucfirst(syllable: string): string {
    return syllable.charAt(0).toUpperCase() + syllable.slice(1)
  }

  static getInstance(): ToPinyin {
    if (!this.instance) this.instance = new ToPinyin()
    return this.instance
  }
}

export const toPinyin = ToPinyin.getInstance()
