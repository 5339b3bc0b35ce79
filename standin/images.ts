import type { ServerResponse } from 'node:http'
import { addPhotoGrain } from './photoGrain'
import { drawIcon } from './icons'
import { brands, type Body } from './records/models'
import { defineRecords, type World } from './world'

export interface StoredImage {
  type: string
  content: string | Buffer
}

/** Uploaded files, by the last segment of their URL. */
export const uploadedImages = defineRecords(() => new Map<string, StoredImage>())

/** Sends the image with this URL. The URL may contain the size of a photo, for example "w_640,h_480". */
export function sendImage(world: World, url: URL, response: ServerResponse): void {
  const [, width = 1280, height = 960] = /w_(\d+),h_(\d+)/.exec(url.search) ?? []
  const { type, content } = getImage(world, url.pathname, Number(width), Number(height))
  response.writeHead(200, { 'content-type': type, 'access-control-allow-origin': '*' }).end(content)
}

/** Returns an uploaded image. For any other URL, draws an image that fits its path. */
export function getImage(world: World, url: string, width = 640, height = 480): StoredImage {
  // The drawings contain names from the URL, which must not contain markup.
  const path = decodeURIComponent(url).replace(/[<>&]/g, ' ')
  const fileName = path.split('/').at(-1)!
  const uploaded = world.get(uploadedImages).get(fileName)
  if (uploaded) return uploaded
  const drawing = drawImage(path, fileName.split('.')[0]!)
  const content = fileName.endsWith('.jpg') ? addPhotoGrain(drawing, width, height) : drawing
  return { type: 'image/svg+xml', content }
}

/** Titles of the sample documents, by file name. */
const documentNames: Record<string, string> = {
  idCard_front: '身份证国徽面',
  idCard_back: '身份证人像面',
  business_license: '营业执照',
  wechat_service: '微信客服',
}

/** Texts of the banners, by their path in the folder "app-icon". */
const banners: Record<string, string> = {
  'payment/04': '维保出险查询套餐',
  'other/001': '充值优惠',
  'other/002': '事故车买断',
  'other/003': '买断流程',
}

/**
 * Draws the image for a URL that belongs to no uploaded file. The path says what it shows: a car, a document, a banner,
 * an icon or a brand. Any other image only shows its name.
 */
function drawImage(path: string, name: string): string {
  const [, body, color] = /\/car\/(\w+)-(\w+)\//.exec(path) ?? []
  if (body) return drawCarPhoto(body as Body, `#${color}`, name)
  if (path.includes('/paper/')) return drawDocument(name)
  const bannerPath = Object.keys(banners).find(it => path.includes(`/app-icon/${it}`))
  if (bannerPath) return drawNameImage(banners[bannerPath]!)
  if (/\/common\/(idCard_|business_license|wechat_service)/.test(path))
    return drawDocument(documentNames[name] ?? name)
  if (path.includes('/app-icon/')) return drawIcon(path)
  const brand = path.includes('/make/') && brands.find(brand => brand.id === Number(name))
  if (brand) return drawInitial(brand.name[0]!, '#f1f4f8', '#4a5563')
  return path.includes('/poster/') ? drawNameImage(name, 420, 750) : drawNameImage(name)
}

// Cars

/** Returns the URL of a drawn photo of a car. `view` is one of the codes in `photoViews`, for example "front". */
export const getCarImagePath = (body: Body, color: string, view: string) =>
  `/standin/picture/car/${body}-${color.slice(1)}/${view}.jpg`

/**
 * The photos that a car can have, by the code of their slot. In the drawings, the front of the car is on the left. For
 * photos of the other side, the drawing is mirrored.
 */
export const photoViews: Record<
  string,
  [name: string, drawing: keyof typeof drawings, isMirrored?: boolean]
> = {
  left_anterior_45: ['左前45度', 'side'],
  front: ['正前方', 'front'],
  right_anterior_45: ['右前45度', 'side', true],
  right_side: ['右侧', 'side', true],
  right_rear_45: ['右后45度', 'side', true],
  rear: ['正后方', 'rear'],
  left_rear_45: ['左后45度', 'side'],
  left_side: ['左侧', 'side'],
  cockpit: ['驾驶舱', 'cockpit'],
  dashboard: ['仪表盘', 'dashboard'],
  console: ['中控台', 'console'],
  rear_seats: ['后排座椅', 'seats'],
  wheel: ['轮胎', 'wheel'],
  headlight: ['大灯', 'headlight'],
  tail_light: ['尾灯', 'tailLight'],
  trunk: ['后备箱', 'trunk'],
  engine: ['发动机舱', 'bonnet'],
  key: ['车辆钥匙', 'key'],
}

/**
 * The outline of a car seen from the side: x and y of the points where the hood meets the windshield, where the roof
 * begins and ends, and where the rear window meets the trunk.
 */
const outlines: Record<Body, [number, number, number, number, number, number, number, number]> = {
  sedan: [264, 288, 374, 228, 474, 228, 590, 284],
  hatch: [250, 286, 362, 216, 560, 216, 664, 282],
  suv: [246, 276, 350, 196, 594, 196, 676, 276],
  mpv: [190, 284, 318, 186, 640, 190, 688, 286],
}

/** Draws a car from the side. The outline depends on its body type. */
function drawSide(body: Body, color: string): string {
  const [hoodX, hoodY, roofStartX, roofStartY, roofEndX, roofEndY, trunkX, trunkY] = outlines[body]
  /** Returns the x of a point in the cabin: 0 is its front end at the hood, 1 is its rear end at the trunk. */
  const getX = (position: number) => hoodX + (trunkX - hoodX) * position
  const cabin = [
    `${hoodX} ${hoodY}`,
    `C${hoodX + (roofStartX - hoodX) * 0.4} ${hoodY - (hoodY - roofStartY) * 0.55} ${roofStartX - 40} ${roofStartY + 3} ${roofStartX} ${roofStartY}`,
    `C${roofStartX + 40} ${roofStartY - 4} ${roofEndX - 40} ${roofEndY - 4} ${roofEndX} ${roofEndY}`,
    `C${roofEndX + (trunkX - roofEndX) * 0.45} ${roofEndY + 3} ${trunkX - (trunkX - roofEndX) * 0.25} ${trunkY - (trunkY - roofEndY) * 0.45} ${trunkX} ${trunkY}`,
  ].join('')
  const hull = `M92 388C82 360 84 330 98 318C118 302 190 ${hoodY + 4} ${cabin}C${(trunkX + 698) / 2} ${trunkY + 2} 692 ${trunkY + 6} 698 ${trunkY + 18}C712 330 712 356 706 386Q704 400 690 400H636A58 58 0 0 0 520 400H280A58 58 0 0 0 164 400H108Q96 400 92 388z`
  const [doorStartX, doorEndX] = [getX(0.48), getX(0.78)]
  return `<ellipse cx="400" cy="444" rx="330" ry="16" opacity=".18"/><path d="M166 340h468v62H166z" fill="#16181c"/>
<path d="${hull}" fill="${color}"/><path d="${hull}" fill="url(#shine)"/>
<clipPath id="cabin"><path d="M${cabin}z"/></clipPath>
<g transform="translate(${getX(0.5)} ${hoodY - 5}) scale(.9 .84) translate(${-getX(0.5)} ${-hoodY})"><path d="M${cabin}z" fill="#26303b"/><path d="M${cabin}z" fill="url(#glass)"/></g>
<path clip-path="url(#cabin)" d="M${doorStartX} ${roofStartY}V${hoodY}M${doorEndX - 8} ${roofStartY}L${doorEndX} ${hoodY}" stroke="${color}" stroke-width="10"/>
<g fill="none" stroke="#000" stroke-opacity=".22" stroke-width="2.5"><path d="M${hoodX + 14} ${hoodY + 6}Q${hoodX} 350 ${hoodX + 30} 396M${doorStartX} ${hoodY}Q${doorStartX - 8} 340 ${doorStartX} 396M${doorEndX} ${hoodY}Q${doorEndX} 330 514 366M108 352Q400 332 700 346"/><path d="M${doorStartX - 50} 318h26M${doorEndX - 44} 318h26" stroke-width="6" stroke-linecap="round"/></g>
<path d="M96 322C110 310 130 306 156 304C148 322 122 334 94 334z" fill="#f4f8ff" stroke="#7f8a98" stroke-width="2"/>
<path d="M701 312C680 304 664 306 656 312C668 326 690 330 707 330z" fill="#8f1320" stroke="#fff" stroke-opacity=".6"/>
${drawWheel(222)}${drawWheel(578)}`
}

const spokes = [0, 72, 144, 216, 288]
  .map(turn => `<path d="M-4 0L-5-29H5L4 0z" fill="#e3e7ec" transform="rotate(${turn})"/>`)
  .join('')
const drawWheel = (x: number) =>
  `<g transform="translate(${x} 394)"><circle r="50" fill="#20242a"/><circle r="33" fill="#c9ced6"/><circle r="27" fill="#8b929c"/>${spokes}<circle r="7" fill="#5b616a"/></g>`

/** Draws a car from the front or from the rear. The two drawings only differ in the color of the lamps. */
function drawFrontOrRear(body: Body, color: string, lampColor: string): string {
  // The fourth number of an outline is the height at which the roof begins.
  const roofY = outlines[body][3]
  const hull = `M244 400C236 350 240 312 262 296L302 286L332 ${roofY + 6}Q400 ${roofY - 12} 468 ${roofY + 6}L498 286L538 296C560 312 564 350 556 400Q400 412 244 400z`
  const glass = `M314 284L340 ${roofY + 16}Q400 ${roofY} 460 ${roofY + 16}L486 284Q400 294 314 284z`
  return `<ellipse cx="400" cy="444" rx="190" ry="14" opacity=".18"/>
<path d="M252 370h54v74h-46q-8 0-8-8zM548 370h-54v74h46q8 0 8-8z" fill="#20242a"/>
<path d="${hull}" fill="${color}"/><path d="${hull}" fill="url(#shine)"/>
<path d="${glass}" fill="#26303b"/><path d="${glass}" fill="url(#glass)"/>
<path d="M252 318Q290 312 318 330Q290 342 250 338zM548 318Q510 312 482 330Q510 342 550 338z" fill="${lampColor}" stroke="#7f8a98" stroke-width="2"/>
<path d="M268 350h264" stroke="#000" stroke-opacity=".3" stroke-width="12" stroke-linecap="round"/>
<rect x="354" y="364" width="92" height="26" rx="3" fill="#1f5fd0"/><path d="M364 377h72" stroke="#fff" stroke-width="8" stroke-dasharray="8 4"/>`
}

/** Draws the inside of a car: the steering wheel, the dashboard, the center console and a seat. */
const drawCockpit = () =>
  `<path d="M0 0h800v600H0z" fill="#39414c"/><path d="M0 0h800v210Q400 170 0 210z" fill="#a9c4dc"/><path d="M0 230Q400 180 800 230V420H0z" fill="#23282f"/>
<rect x="330" y="230" width="200" height="110" rx="10" fill="#0f3a68"/><path d="M350 310l40-40 30 24 40-44" stroke="#6fb4ff" stroke-width="6" fill="none"/>
<path d="M110 236h190v80H110z" fill="#11151a"/><path d="M128 304a34 34 0 0 1 64 0M218 304a34 34 0 0 1 64 0" stroke="#e8edf3" stroke-width="6" fill="none"/>
<path d="M350 360h160v240H350z" fill="#2c323a"/><circle cx="430" cy="430" r="26" fill="#c9ced6"/>
<path d="M560 600V470q0-40 40-40h130q40 0 40 40v130z" fill="#7a4a28"/><path d="M610 400h110v40H610z" fill="#6a3f21"/>
<circle cx="204" cy="400" r="116" fill="none" stroke="#0d1013" stroke-width="22"/><path d="M92 400h224M204 400v112" stroke="#0d1013" stroke-width="24"/><circle cx="204" cy="400" r="34" fill="#333b45"/>`

/** The drawings for photos, each with the part that the photo shows as an SVG `viewBox`. */
const drawings = {
  side: [drawSide, '50 55 700 525'],
  front: [(body: Body, color: string) => drawFrontOrRear(body, color, '#f4f8ff'), '130 110 540 405'],
  rear: [(body: Body, color: string) => drawFrontOrRear(body, color, '#8f1320'), '130 110 540 405'],
  wheel: [drawSide, '120 300 205 154'],
  headlight: [drawSide, '72 270 130 98'],
  tailLight: [drawSide, '610 262 130 98'],
  trunk: [drawSide, '500 210 250 188'],
  bonnet: [drawSide, '60 230 250 188'],
  cockpit: [drawCockpit, '0 0 800 600'],
  dashboard: [drawCockpit, '108 172 190 143'],
  console: [drawCockpit, '300 200 260 195'],
  seats: [drawCockpit, '520 380 280 210'],
  key: [
    () =>
      '<rect x="330" y="170" width="140" height="240" rx="60" fill="#20242a"/><path d="M372 230h56M372 280h56M372 330h56" stroke="#c9ced6" stroke-width="18" stroke-linecap="round"/><circle cx="400" cy="140" r="30" fill="none" stroke="#8b929c" stroke-width="10"/>',
    '100 30 600 450',
  ],
} satisfies Record<string, [draw: (body: Body, color: string) => string, viewBox: string]>

/**
 * Draws a photo of a car in front of a wall. `view` is one of the codes in `photoViews`, for example "front". For any
 * other code, the photo shows the left side.
 */
function drawCarPhoto(body: Body, color: string, view: string): string {
  const [, drawingName, isMirrored] = photoViews[view] ?? photoViews.left_side!
  const [drawSubject, viewBox] = drawings[drawingName]
  return `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="600" viewBox="${viewBox}"><defs>
<linearGradient id="wall" x2="0" y2="1"><stop stop-color="#eef2f7"/><stop offset=".68" stop-color="#cfd8e3"/><stop offset=".68" stop-color="#b9c3d0"/><stop offset="1" stop-color="#dbe2ea"/></linearGradient>
<linearGradient id="shine" x2="0" y2="1"><stop stop-color="#fff" stop-opacity=".45"/><stop offset=".45" stop-color="#fff" stop-opacity=".08"/><stop offset=".62" stop-opacity=".06"/><stop offset="1" stop-opacity=".38"/></linearGradient>
<linearGradient id="glass"><stop stop-color="#9fc0dc" stop-opacity=".55"/><stop offset=".5" stop-color="#9fc0dc" stop-opacity=".1"/><stop offset="1" stop-color="#9fc0dc" stop-opacity=".35"/></linearGradient></defs>
<path d="M0 0h800v600H0z" fill="url(#wall)"/><g${isMirrored ? ' transform="matrix(-1 0 0 1 800 0)"' : ''}>${drawSubject(body, color)}</g></svg>`
}

// Other images

/** Returns the hue (0 to 359) of an image. The same name always has the same color. */
const getHue = (name: string) =>
  [...name].reduce((hue, character) => (hue * 31 + character.charCodeAt(0)) % 360, 7)

/** Draws one character on a colored square. It replaces the logo of a brand or the portrait of a person. */
const drawInitial = (character: string, backgroundColor: string, textColor: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="160" height="160" viewBox="0 0 40 40"><rect width="40" height="40" fill="${backgroundColor}"/><text x="20" y="26.5" text-anchor="middle" font-family="sans-serif" font-size="18" fill="${textColor}">${character}</text></svg>`

/** Draws a document. Its colors are pale, because forms also show it as the sample in an empty photo slot. */
const drawDocument = (name: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="600" viewBox="0 0 800 600"><path d="M0 0h800v600H0z" fill="#dfe6ee"/><rect x="70" y="90" width="660" height="420" rx="24" fill="#fbfcfe"/><text x="400" y="180" text-anchor="middle" font-family="sans-serif" font-size="48" font-weight="700" fill="#5a7ba6">${name}</text><path d="M130 250h380M130 310h320M130 370h380M130 430h240" stroke="#cfd9e6" stroke-width="18" stroke-linecap="round"/><rect x="570" y="250" width="110" height="140" rx="10" fill="#e4ebf3"/></svg>`

/**
 * Draws an image that only shows its name. A name with up to three characters belongs to a person, so the image becomes
 * a portrait with the last character.
 */
function drawNameImage(name: string, width = 800, height = 400): string {
  const hue = getHue(name)
  if (name.length <= 3) return drawInitial(name.at(-1) ?? '', `hsl(${hue} 55% 88%)`, `hsl(${hue} 55% 36%)`)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"><defs><linearGradient id="ground" x2="1" y2="1"><stop stop-color="hsl(${hue} 70% 62%)"/><stop offset="1" stop-color="hsl(${hue + 40} 70% 46%)"/></linearGradient></defs><path d="M0 0h${width}v${height}H0z" fill="url(#ground)"/><g fill="#fff" opacity=".14"><circle cx="${width - 110}" cy="70" r="150"/><circle cx="90" cy="${height - 20}" r="130"/></g><text x="${width / 2}" y="${height / 2 + 18}" text-anchor="middle" font-family="sans-serif" font-size="${Math.min(60, (width * 0.7) / name.length)}" font-weight="700" fill="#fff">${name}</text></svg>`
}
