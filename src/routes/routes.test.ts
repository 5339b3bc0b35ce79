import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { routes } from '.'

const paths = new Set(routes.map(({ path }) => path))
const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).map(file =>
  file.replaceAll('\\', '/'),
)
const source = files.filter(file => /\.(ts|vue)$/.test(file) && !file.includes('.test.'))

test('every route has its screen, and every way that is written out leads to one', () => {
  expect([...paths].filter(path => !files.includes(`${path.slice(1)}.vue`))).toEqual([])

  const lost = source.flatMap(file => {
    const text = readFileSync(`src/${file}`, 'utf8')
    const ways = [...text.matchAll(/['"](\/(?:pages|manage[A-Z]\w+)\/\w+\/[\w/]+)['"]/g)]
    // Components are shown by screens of other folders.
    if (paths.has(`/${file.slice(0, -4)}`))
      ways.push(...text.matchAll(/(?:open|replace)\('(\.[./]+\w[\w/]+)'/g))
    return ways
      .map(([, way]) => new URL(way!, `http://app/${file}`).pathname)
      .filter(way => !paths.has(way))
      .map(way => `${file}: ${way}`)
  })
  expect(lost).toEqual([])
})
