// Runs all checks of the project. Types, lint, unit tests and the build run in parallel. The browser tests run after
// them, because they wait for the app as a user would: on a busy machine they could reach their timeouts.
import { spawn } from 'node:child_process'
import { mkdirSync, writeFileSync } from 'node:fs'

/** The output of the last run, so that a failure can still be explained when the terminal is closed. */
const outputFolder = 'check-output'
mkdirSync(outputFolder, { recursive: true })

/**
 * Runs an npm script. When it has ended, prints its output and writes it to a file. Rejects if the script fails.
 */
function runScript(name) {
  return new Promise((resolve, reject) => {
    const startTime = Date.now()
    // On Windows, npm can only be started by a shell.
    const child = spawn(`npm run --silent ${name}`, { shell: true, stdio: ['ignore', 'pipe', 'pipe'] })
    let output = ''
    child.stdout.on('data', text => (output += text))
    child.stderr.on('data', text => (output += text))
    child.on('close', exitCode => {
      const seconds = ((Date.now() - startTime) / 1000).toFixed(1)
      console.log(`\n— ${name}: ${exitCode ? 'failed' : 'passed'} (${seconds} s)`)
      if (output.trim()) console.log(output.trimEnd())
      writeFileSync(`${outputFolder}/${name}.txt`, output)
      if (exitCode) reject(new Error(name))
      else resolve()
    })
  })
}

const results = await Promise.allSettled(['types', 'lint', 'unit', 'build'].map(runScript))
const isBuilt = results.at(-1).status === 'fulfilled'
if (isBuilt) results.push(...(await Promise.allSettled([runScript('browser')])))

const failedScripts = results
  .filter(result => result.status === 'rejected')
  .map(result => result.reason.message)
if (failedScripts.length) {
  console.error(`\nFailed: ${failedScripts.join(', ')}. The output is in ${outputFolder}/.`)
  process.exit(1)
}
