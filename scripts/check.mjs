// Every check of the project: types, lint, unit tests and the build side by side, then the browser tests.
import { spawn } from 'node:child_process'

const run = script =>
  new Promise((resolve, reject) => {
    const started = Date.now()
    // Windows finds npm only through its shell.
    const child = spawn(`npm run --silent ${script}`, { shell: true, stdio: ['ignore', 'pipe', 'pipe'] })
    let output = ''
    child.stdout.on('data', text => (output += text))
    child.stderr.on('data', text => (output += text))
    child.on('close', code => {
      console.log(
        `\n— ${script}: ${code ? 'failed' : 'passed'} (${((Date.now() - started) / 1000).toFixed(1)} s)`,
      )
      if (output.trim()) console.log(output.trimEnd())
      if (code) reject(new Error(script))
      else resolve()
    })
  })

// The browser tests have the machine to themselves: they wait for what a user would wait for.
const results = await Promise.allSettled(['types', 'lint', 'unit', 'build'].map(run))
if (results.at(-1).status === 'fulfilled') results.push(...(await Promise.allSettled([run('browser')])))
const failed = results.filter(result => result.status === 'rejected').map(result => result.reason.message)
if (failed.length) {
  console.error(`\nFailed: ${failed.join(', ')}`)
  process.exit(1)
}
