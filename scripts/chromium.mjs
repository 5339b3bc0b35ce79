import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const { env } = process
const names = ['google-chrome', 'chromium', 'chromium-browser']

/** macOS and Windows keep them outside the path; Edge is on every Windows. */
const elsewhere = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  '/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
  `${env.ProgramFiles}/Google/Chrome/Application/chrome.exe`,
  `${env.LOCALAPPDATA}/Google/Chrome/Application/chrome.exe`,
  `${env['ProgramFiles(x86)']}/Microsoft/Edge/Application/msedge.exe`,
]

/** The Chromium that the browser tests and the benchmark drive; undefined when there is none. */
export const findChromium = () =>
  env.CHROMIUM_PATH ??
  [...env.PATH.split(delimiter).flatMap(folder => names.map(name => join(folder, name))), ...elsewhere].find(
    existsSync,
  )
