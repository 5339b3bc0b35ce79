/*
 * Sets how a picked logo is cropped and which hint describes it.
 */
import type { PickOptions } from '@/host'

export const logoCrop: PickOptions['crop'] = { quality: 100, width: 800, height: 600, resize: false }
export const logoNote = '建议大小200*200px，支持jpg、png'
