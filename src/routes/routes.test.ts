import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { routes } from '.'

const routePaths = new Set(routes.map(({ path }) => path))
const sourceFiles = readdirSync('src', { recursive: true, encoding: 'utf8' }).map(file =>
  file.replaceAll('\\', '/'),
)
const codeFiles = sourceFiles.filter(file => /\.(ts|vue)$/.test(file) && !file.includes('.test.'))

test('every route has a file, and every path in the code that opens a screen is a route', () => {
  expect([...routePaths].filter(path => !sourceFiles.includes(`${path.slice(1)}.vue`))).toEqual([])

  const unknownPaths = codeFiles.flatMap(file => {
    const text = readFileSync(`src/${file}`, 'utf8')
    const urls = [...text.matchAll(/['"](\/(?:pages|manage[A-Z]\w+)\/\w+\/[\w/]+)['"]/g)]
    // Only screens are checked for relative URLs: in a component, they depend on the screen that shows it.
    if (routePaths.has(`/${file.slice(0, -4)}`))
      urls.push(...text.matchAll(/(?:open|replace)\('(\.[./]+\w[\w/]+)'/g))
    return urls
      .map(([, url]) => new URL(url!, `http://app/${file}`).pathname)
      .filter(path => !routePaths.has(path))
      .map(path => `${file}: ${path}`)
  })
  expect(unknownPaths).toEqual([])
})

test('every screen that reacts to the buttons of its title bar has such buttons in its route', () => {
  const screensWithoutButton = routes.filter(({ path, window: { titleNView } }) => {
    const text = readFileSync(`src${path}.vue`, 'utf8')
    const isFormWithTitleButton = text.includes('useFormScreen(') && !text.includes('hasTitleButton: false')
    const needsButton = isFormWithTitleButton || /\b(onTitleButton|useTitleActions)\(/.test(text)
    return needsButton && !(titleNView && titleNView.buttons?.length)
  })
  expect(screensWithoutButton.map(({ path }) => path)).toEqual([])
})

test('no form can be pulled down, because the reload would replace what the user has entered', () => {
  const isForm = (path: string) => /\buse\w*Form|<\w+Form\b/.test(readFileSync(`src${path}.vue`, 'utf8'))
  const reloadableForms = routes.filter(({ path, window }) => window.enablePullDownRefresh && isForm(path))
  expect(reloadableForms.map(({ path }) => path)).toEqual([])
})
