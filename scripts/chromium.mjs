import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const names = ['chromium', 'chromium-browser', 'google-chrome']

/** The Chromium that the browser tests and the benchmark drive; undefined when there is none. */
export const findChromium = () =>
  process.env.CHROMIUM_PATH ??
  process.env.PATH.split(delimiter)
    .flatMap(folder => names.map(name => join(folder, name)))
    .find(existsSync)
