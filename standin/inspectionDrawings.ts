/** Draws a round mark with a white sign, for example a check mark. */
const drawMark = (color: string, signPath: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><circle cx="12" cy="12" r="10.5" fill="${color}" stroke="#fff" stroke-width="2"/><path d="${signPath}" fill="none" stroke="#fff" stroke-width="2.6" stroke-linecap="round" stroke-linejoin="round"/></svg>`

/** The side of a car. Its wheels are at the edge of the drawing. */
const carSide = `<path d="M40 44q-4-20 8-26l16-4h232l16 4q8 8 6 26z"/><path d="M112 44l22 18h104l26-18z" fill="#dce8f7"/><path d="M137 14v30M186 14v48M235 14v30M252 44l-14-30"/><g fill="#8e99a8"><circle cx="80" cy="10" r="8.500"/><circle cx="276" cy="10" r="8.500"/></g>`

/**
 * Icons of the car inspection: the car from above with its sides folded out and its front on the left (005), and the
 * marks for areas without defects (006) and with defects (007).
 */
export const inspectionDrawings = {
  'assess/005': `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 360 220" width="720" height="440"><g fill="#f4f7fb" stroke="#9aa7b8" stroke-width="1.600" stroke-linejoin="round">${carSide}<g transform="matrix(1 0 0 -1 0 220)">${carSide}</g><path d="M34 74q-24 8-24 36t24 36zM328 74q22 8 22 36t-22 36zM40 74h94q-8 36 0 72H40zM242 74h80v72h-80q8-36 0-72zM160 80h62q6 30 0 60h-62q-6-30 0-60z"/><path d="M134 74l26 6q-6 30 0 60l-26 6q-8-36 0-72zM242 74l-20 6q6 30 0 60l20 6q8-36 0-72z" fill="#dce8f7"/></g></svg>`,
  'assess/006': drawMark('#34a866', 'M7.500 12.500l3.200 3.200 6-7'),
  'assess/007': drawMark('#e0352b', 'M12 6.500v6.500M12 17h.01'),
}
