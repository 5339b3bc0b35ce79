import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const { env } = process
const commandNames = ['google-chrome', 'chromium', 'chromium-browser']

/** On macOS and Windows, browsers aren't in a folder of PATH. Every Windows has Edge. */
const knownPaths = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  '/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
  `${env.ProgramFiles}/Google/Chrome/Application/chrome.exe`,
  `${env.LOCALAPPDATA}/Google/Chrome/Application/chrome.exe`,
  `${env['ProgramFiles(x86)']}/Microsoft/Edge/Application/msedge.exe`,
]

/** Returns the path of the Chromium for browser tests and the benchmark, or undefined if none is installed. */
export function findChromium() {
  if (env.CHROMIUM_PATH !== undefined) return env.CHROMIUM_PATH
  const pathsOfCommands = env.PATH.split(delimiter).flatMap(folder =>
    commandNames.map(name => join(folder, name)),
  )
  return [...pathsOfCommands, ...knownPaths].find(existsSync)
}
