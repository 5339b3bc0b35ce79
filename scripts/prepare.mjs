// Makes a fresh clone ready: installs the packages when they are missing or older than the lock file and,
// with --browser, finds or installs the Chromium that the browser tests drive; with --webkit, WebKit and the display it
// draws on. Needs nothing but Node.js.
import { execSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { findChromium } from './chromium.mjs'

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19)) {
  stop(`Node.js 20.19 or newer is needed; this is ${process.versions.node}.`)
}

const installed = 'node_modules/.package-lock.json'
if (!existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs) {
  execSync('npm ci --include=dev --no-audit --no-fund', { stdio: 'inherit' })
}

if (process.argv.includes('--browser')) {
  const otherwise =
    'The browser tests need a Chromium that starts: install Chrome or Chromium, or name it in CHROMIUM_PATH.'
  if (!findChromium()) install('chromium fonts-noto-cjk', otherwise)
  // Ubuntu's package is only a script that asks for a snap.
  const { chromium } = await import('playwright-core')
  const browser = await chromium.launch({ executablePath: findChromium() }).catch(() => stop(otherwise))
  await browser.close()
}
if (process.argv.includes('--webkit') && !['WebKitWebDriver', 'Xvfb'].every(inPath)) {
  install('webkit2gtk-driver xvfb', 'This check needs WebKitWebDriver and Xvfb.')
}

function install(packages, otherwise) {
  if (process.platform !== 'linux' || process.getuid?.() !== 0 || !inPath('apt-get')) stop(otherwise)
  try {
    execSync(`apt-get update -qq && apt-get install -y -qq ${packages}`, {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  } catch {
    stop(otherwise)
  }
}

function inPath(name) {
  return process.env.PATH.split(delimiter).some(folder => existsSync(join(folder, name)))
}

function stop(message) {
  console.error(message)
  process.exit(1)
}
