/*
 * Answers with a rounded square whose color depends only on the path, so an address keeps its
 * color.
 */
import type { ServerResponse } from 'node:http'
import type { World } from './world'

/** Any picture address answers: with a drawing that names it. */
export async function picture(_world: World, url: URL, response: ServerResponse): Promise<void> {
  // For the path "/", the hue is 7 * 31 + 47 = 264.
  const hue = [...url.pathname].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 360, 7)
  response
    .writeHead(200, { 'content-type': 'image/svg+xml', 'access-control-allow-origin': '*' })
    .end(
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40"><rect width="40" height="40" rx="8" fill="hsl(${hue} 60% 62%)"/></svg>`,
    )
}
