// Installs what the other commands need, so that they work in a fresh clone. Uses only Node.js itself.
// Installs npm packages if they are missing or older than the lock file. With --browser it also finds or installs a
// Chromium for the browser tests; with --webkit it installs WebKit and a virtual display.
import { execSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { findChromium } from './chromium.mjs'

const [major, minor] = process.versions.node.split('.').map(Number)
const isSupported = major >= 24 || (major === 22 && minor >= 13) || (major === 20 && minor >= 19)
if (!isSupported) {
  exitWithError(
    `This project needs Node.js 20 (from 20.19), 22 (from 22.13), 24 or newer. Your version is ${process.versions.node}.`,
  )
}

const installedLockFile = 'node_modules/.package-lock.json'
const isInstalled =
  existsSync(installedLockFile) &&
  statSync(installedLockFile).mtimeMs >= statSync('package-lock.json').mtimeMs
if (!isInstalled) execSync('npm ci --include=dev --no-audit --no-fund', { stdio: 'inherit' })

if (process.argv.includes('--browser')) {
  const errorMessage =
    'The browser tests need a Chromium that starts: install Chrome or Chromium, or set CHROMIUM_PATH to its path.'
  if (!findChromium()) installDebianPackages('chromium fonts-noto-cjk', errorMessage)
  // Try to start it: on Ubuntu the command `chromium` may exist although the browser isn't installed.
  const { chromium } = await import('playwright-core')
  const browser = await chromium
    .launch({ executablePath: findChromium() })
    .catch(() => exitWithError(errorMessage))
  await browser.close()
}
if (process.argv.includes('--webkit') && !['WebKitWebDriver', 'Xvfb'].every(isCommand)) {
  installDebianPackages('webkit2gtk-driver xvfb', 'This check needs WebKitWebDriver and Xvfb.')
}

/** Installs packages with apt-get. If this isn't possible, prints `errorMessage` and ends the program. */
function installDebianPackages(packages, errorMessage) {
  const canInstall = process.platform === 'linux' && process.getuid?.() === 0 && isCommand('apt-get')
  if (!canInstall) exitWithError(errorMessage)
  try {
    execSync(`apt-get update -qq && apt-get install -y -qq ${packages}`, {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  } catch {
    exitWithError(errorMessage)
  }
}

/** Whether a program with this name is installed. */
function isCommand(name) {
  return process.env.PATH.split(delimiter).some(folder => existsSync(join(folder, name)))
}

function exitWithError(message) {
  console.error(message)
  process.exit(1)
}
