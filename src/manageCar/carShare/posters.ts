import { computed, nextTick, reactive, ref, watch } from 'vue'
import type { Platform, MiniProgramCodes } from '@/blocks/share/miniProgramCodes'
import { parsePosterElements, type PosterElement } from '@/blocks/share/posterElements'
import type { ShareInfo, ShareTemplate } from '@/common/api/types/carManage'
import type { ExtensibleRecord } from '@/common/api/types/common'
import { logError } from '@/common/helpers/logError'

/** A car as a poster prints it: its texts with those of the share, and the one photo that is shown. */
export interface PosterCar extends ExtensibleRecord {
  firstImage?: string
}

export interface Poster extends ShareTemplate {
  elements: PosterElement[]
  carImgList: PosterCar[]
  platformType: Platform
}

declare module '@/runtime' {
  interface AppEvents {
    /** The photos that a poster is to show. */
    onChangeCarImg: [cars: PosterCar[]]
  }
  interface ChannelMessages {
    selectedCarImgList: { carImgList: PosterCar[]; pictureCount?: number; type?: 'multi' | 'splice' }
  }
}

export const hidesPrice = (poster?: ShareTemplate) => poster?.name === '精品车源'

/** 12.5万 shows as 12.???, 0.8万 as 0.8; what is no number speaks for itself. */
export function hiddenPrice(price: unknown): unknown {
  const digits = String(price ?? '').replace('万', '')
  const figure = Number(digits)
  if (!digits || Number.isNaN(figure)) return price
  return figure >= 1 ? `${Math.trunc(figure)}.???` : String(figure)
}

/** So many photos stand in a grid. The code follows them, or takes the middle once there are more than four. */
export const gridSize = 8
export const codePlace = (photos: number) => (photos > 4 ? 4 : photos)

interface PosterOptions {
  record: { data?: ShareInfo }
  /** Of the templates; 1 begins with the built-in grid, the photos alone. */
  type: number
  /** The one template to show. */
  only?: string
  /** Of the codes that they print. */
  busType: number
  codes: MiniProgramCodes
  /** What each poster shows at first. */
  cars(info: ShareInfo): PosterCar[]
  /** The user has tapped a poster. */
  selected?(poster: Poster): void
}

/** The posters of one kind that a share offers, each with its own photos and its own kind of code. */
export function usePosters({ record, type, only, busType, codes, cars, selected }: PosterOptions) {
  const list = ref<Poster[]>([])
  const active = ref(0)
  const current = computed<Poster | undefined>(() => list.value[active.value])
  const codeOf = (qrCodeType: Platform) => ({ busId: record.data!.shareId, busType, qrCodeType })

  watch(
    () => record.data,
    info => {
      if (!info) return void (list.value = [])
      const offered = (info.templateList ?? []).filter(
        it => it.type === type && (!only || String(it.id) === only),
      )
      const carImgList = cars(info)
      list.value = [...(type === 1 ? [{ id: 0, type, name: '默认' }] : []), ...offered].flatMap(template => {
        // One that can't be read is left out, the others stay.
        const elements = parsePosterElements(template)
        return elements ? [{ ...template, elements, carImgList, platformType: 'wx' as const }] : []
      })
      // One that does not come is asked for again when it is to be printed.
      codes.loadCode(codeOf('wx')).catch(logError)
    },
    { immediate: true },
  )

  function select(at: number): void {
    active.value = at
    selected?.(current.value!)
  }
  function setPlatform(platform: Platform): void {
    // The posters may have gone while the user was choosing.
    if (!current.value) return
    current.value.platformType = platform
    codes.loadCode(codeOf(platform)).catch(logError)
  }

  /** Waits for what the active poster prints. */
  async function ready(): Promise<void> {
    const { type, elements, platformType } = current.value!
    // The grids have a place for the code; other posters may print none.
    if (type === 1 || elements.some(({ field }) => field === 'qrCode'))
      await codes.loadCode(codeOf(platformType))
    await nextTick()
  }

  const shownCode = (poster: Poster) => codes.getCodeUrl(codeOf(poster.platformType))
  return reactive({ list, active, current, select, shownCode, setPlatform, ready })
}

export type Posters = ReturnType<typeof usePosters>
