import { computed, nextTick, reactive, ref, watch } from 'vue'
import type { Platform, MiniProgramCodes } from '@/blocks/share/miniProgramCodes'
import { parsePosterElements, type PosterElement } from '@/blocks/share/posterElements'
import {
  ShareTemplateType,
  type ShareInfo,
  type SharedCar,
  type ShareTemplate,
} from '@/common/api/types/carManage'
import { logError } from '@/common/helpers/logError'

/**
 * A car with the texts and the photo that a poster shows. `firstImage` is the URL of the photo. The car also has the
 * fields of the share, because posters show the name of the store, for example.
 */
export interface PosterCar extends SharedCar, Partial<ShareInfo> {}

/** A template with the cars that it shows. */
export interface Poster extends ShareTemplate {
  elements: PosterElement[]
  carImgList: PosterCar[]
  /** Whether the QR code opens the mini program in WeChat or in Douyin. */
  platformType: Platform
}

declare module '@/runtime' {
  interface AppEvents {
    /** The user has selected the photos for a poster. */
    onChangeCarImg: [cars: PosterCar[]]
  }
  interface ChannelMessages {
    /** The photos that a poster shows now. Sent to the screen where the user selects other photos. */
    selectedCarImgList: { carImgList: PosterCar[]; pictureCount?: number; type?: 'multi' | 'splice' }
  }
}

/** Whether posters of this template hide the exact price. See `maskPriceDigits`. */
export const hidesPriceDigits = (template?: ShareTemplate) => template?.name === '精品车源'

/**
 * Hides the digits after the decimal point: "12.5万" becomes "12.???". A price below 1万 stays visible: "0.8万" becomes
 * "0.8".
 */
export function maskPriceDigits(price: unknown): unknown {
  const priceText = String(price ?? '').replace('万', '')
  const priceInWan = Number(priceText)
  if (!priceText || Number.isNaN(priceInWan)) return price
  return priceInWan >= 1 ? `${Math.trunc(priceInWan)}.???` : String(priceInWan)
}

/** The maximum number of photos in a photo grid of nine tiles. The QR code needs one tile. */
export const maxGridPhotos = 8
/**
 * Returns the index of the tile with the QR code in a photo grid. Normally the QR code follows the last photo. With
 * more than four photos it is the fifth tile, which is the middle of a full grid.
 */
export const getCodeIndex = (photoCount: number) => (photoCount > 4 ? 4 : photoCount)

interface PosterOptions {
  record: { data?: ShareInfo }
  /** The type of the templates, one of the codes in `ShareTemplateType`. */
  type: number
  /** The id of the only template that is shown. Without it, all templates of the type are shown. */
  templateId?: string
  /** What the QR codes on the posters open, one of the codes in `QrCodeTarget`. */
  busType: number
  codes: MiniProgramCodes
  /** Returns the cars that each poster shows until the user selects other photos. */
  getCars(info: ShareInfo): PosterCar[]
  /** Called when the user selects a poster. */
  onSelect?(poster: Poster): void
}

/**
 * Creates the posters that the user can share, one for each template. Each poster has its own photos and its own QR
 * code.
 */
export function usePosters({ record, type, templateId, busType, codes, getCars, onSelect }: PosterOptions) {
  const list = ref<Poster[]>([])
  const selectedIndex = ref(0)
  const current = computed<Poster | undefined>(() => list.value[selectedIndex.value])
  const createCodeQuery = (qrCodeType: Platform) => ({ busId: record.data!.shareId, busType, qrCodeType })

  watch(
    () => record.data,
    info => {
      list.value = info ? createPosters(info) : []
      // If this fails, `prepareDrawing` loads the QR code again.
      if (info) codes.loadCode(createCodeQuery('wx')).catch(logError)
    },
    { immediate: true },
  )

  /** Creates a poster for each template of the type. They all start with the same cars. */
  function createPosters(info: ShareInfo): Poster[] {
    const templates = (info.templateList ?? []).filter(
      template => template.type === type && (!templateId || String(template.id) === templateId),
    )
    // The first photo grid is not a template of the server. It shows the photos without texts and without a frame.
    if (type === ShareTemplateType.photoGrid) templates.unshift({ id: 0, type, name: '默认' })
    const carImgList = getCars(info)
    return templates.flatMap(template => {
      const elements = parsePosterElements(template)
      // Templates with invalid JSON are left out.
      return elements ? [{ ...template, elements, carImgList, platformType: 'wx' as const }] : []
    })
  }

  /** Called when the user taps a poster to share it. */
  function selectPoster(index: number): void {
    selectedIndex.value = index
    onSelect?.(current.value!)
  }
  /** Changes the QR code on the selected poster, so that it opens the mini program in WeChat or in Douyin. */
  function setPlatform(platform: Platform): void {
    // There may be no poster any more, because the record may have been reloaded while the user was choosing.
    if (!current.value) return
    current.value.platformType = platform
    codes.loadCode(createCodeQuery(platform)).catch(logError)
  }

  /** Waits until the selected poster shows its QR code. Must be called before the poster is drawn as an image. */
  async function prepareDrawing(): Promise<void> {
    const { type, elements, platformType } = current.value!
    // Photo grids always show a QR code, other posters only if they have an element for it.
    const showsCode = type === ShareTemplateType.photoGrid || elements.some(({ field }) => field === 'qrCode')
    if (showsCode) await codes.loadCode(createCodeQuery(platformType))
    await nextTick()
  }

  const getCodeUrl = (poster: Poster) => codes.getCodeUrl(createCodeQuery(poster.platformType))
  return reactive({ list, selectedIndex, current, selectPoster, getCodeUrl, setPlatform, prepareDrawing })
}

export type Posters = ReturnType<typeof usePosters>
