import { stayOnScreen, useSave } from '@/blocks/form/save'
import { useLeaveSignal } from '@/blocks/photo/uploads'
import { useRecord } from '@/blocks/record/record'
import { fileUploadOnly } from '@/common/api/module/fileManage'
import { host } from '@/host'
import { emitToOpener, onShow, usePage } from '@/runtime'

/** What the tools for one picture share: the picture they are opened with, and the way its new version takes. */
export function useEditedPicture() {
  const page = usePage()
  const { url = '', i = '0' } = page.query

  /** The screen that showed the picture puts the new version in the place of the old one. */
  async function finish(maskUrl: string): Promise<void> {
    // Whoever has left in the meantime did not want it.
    if (page.state.isClosing) return
    emitToOpener(page, 'onProcedurePictureReturn', { maskUrl, index: Number(i) })
    await page.close()
  }

  const signal = useLeaveSignal()
  const upload = useSave({
    async send(canvas: HTMLCanvasElement) {
      const filePath = URL.createObjectURL(await fileOf(canvas))
      // Kept, each version would stay in memory until the app ends.
      return fileUploadOnly({ filePath, signal }).finally(() => URL.revokeObjectURL(filePath))
    },
    onSaved: ({ data }) => finish(data),
    leave: stayOnScreen,
  })
  return { url, finish, upload }
}

/** The picture as a file of the app: one from another origin would lock the canvas. */
export function usePictureFile(url: string, loaded: (picture: HTMLImageElement) => void) {
  const page = usePage()
  const record = useRecord({
    load: url && (async () => ({ code: '00000', data: await pictureAt(url) })),
    onLoaded(picture) {
      // Under another screen its place has no size.
      if (!page.isTop()) throw new Error('not on show')
      loaded(picture)
    },
  })
  onShow(() => void (record.loadStatus === 'failed' && record.reload()))
  return record
}

async function pictureAt(url: string): Promise<HTMLImageElement> {
  const { status, path } = await host.download({ url })
  if (status !== 200) throw new Error(`${url}: ${status}`)
  const picture = new Image()
  picture.src = path
  await picture.decode()
  return picture
}

/** What the canvas shows now, also when it is drawn on while the file is made. */
export const fileOf = (canvas: HTMLCanvasElement): Promise<Blob> =>
  new Promise((resolve, reject) =>
    canvas.toBlob(file => (file ? resolve(file) : reject(new Error('no picture'))), 'image/jpeg', 0.92),
  )
