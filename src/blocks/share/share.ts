import { onScopeDispose } from 'vue'
import { updateShareSucceed } from '@/common/api/module/carManage'
import type { ShareInfo, ShareTemplate } from '@/common/api/types/carManage'
import type { Id } from '@/common/api/types/common'
import { logError } from '@/common/helpers/logError'
import { requestSavePermission } from '@/common/helpers/permissions'
import { getThumbnailUrl } from '@/common/helpers/imageUrls'
import { clickReport } from '@/common/helpers/statistics'
import { launchApp } from '@/common/helpers/tools'
import { host } from '@/host'
import { openLoading, toast, usePage } from '@/runtime'
import { settings } from '@/settings'
import type { ShareButton } from './buttons'
import { clearImageCache, UnavailableImage } from './shareImages'

type WebPage = NonNullable<ShareInfo['h5ShareInfo']>

export interface SharingOptions {
  buttons: ShareButton[]
  /** The data of the share. The buttons are hidden until the data have loaded. */
  record: { data?: Partial<ShareInfo>; loaded: boolean; loadStatus: string; loadMore(): unknown }
  /** False: the server doesn't count the shares. */
  isReported?: boolean
  /** The page and event name under which a share is added to the usage statistics. */
  clickEvent?: [page: string, eventName: string]
  /**
   * Returns a text that is copied before the images are shared, so that the user can paste it next to them. Buttons
   * that copy a link don't copy this text.
   */
  getText?(): string
  /** Returns the template of the shared poster, or undefined if there is nothing to share. */
  getTemplate?(): Pick<ShareTemplate, 'id' | 'type'> | undefined
  /** Creates the shared images. Only the first one is sent to a chat, unless `chooseImage` returns another. */
  drawImages?(): Promise<string[]>
  /** Returns the image that is sent to a chat. */
  chooseImage?(images: string[]): string | undefined
  /** True: every button saves the images to the album, not only the buttons with the content `album`. */
  savesToAlbum?: boolean
  /**
   * `drawing` is shown while the images are created, and `done` when they are ready. If `done` isn't set, a message
   * is only shown for images that have been saved to the album.
   */
  messages?: { drawing: string; done?: string }
  /** Returns the texts of the card in the chat. The default is the title and summary of the shared web page. */
  getCard?(): { title?: string; summary?: string }
  /** True: the title of the web page is copied together with its link. */
  copiesTitle?: boolean
  /** Called at the end, even if sending has failed. The buttons are locked until its promise is settled. */
  onShared?(): unknown
}

/** Shares images, a web page or a mini program when the user taps a button. `ShareButtons` shows the buttons. */
export function useShare(options: SharingOptions) {
  const page = usePage()
  onScopeDispose(clearImageCache)
  let isBusy = false

  /**
   * Waits for one step of a share. Throws if the step has failed, and shows `errorText`. Also throws if the user has
   * left the screen, so that no other app opens.
   */
  async function runStep<Result>(step: Promise<Result>, errorText: string): Promise<Result> {
    const result = await step.catch((error: unknown) => {
      if (page.isTop()) toast(error instanceof UnavailableImage ? '有图片已失效，请更换图片' : errorText)
      throw error
    })
    if (!page.isTop()) throw new Error('The user has left the screen')
    return result
  }

  /** Called when the user taps a button. Ignores taps while a share is running. */
  async function share(button: ShareButton): Promise<void> {
    if (isBusy) return
    isBusy = true
    try {
      await runShare(button)
    } catch (error) {
      logError(error)
    } finally {
      isBusy = false
    }
  }

  /** Runs all steps of a share. If a step fails, it throws, so that the next steps don't run. */
  async function runShare(button: ShareButton): Promise<void> {
    const info = options.record.data!
    const sharesWebPage = button.content === 'web' || button.content === 'link'
    if (sharesWebPage && !info.h5ShareInfo?.url) return toast('暂无可分享的链接')
    // Without a poster, the share has no template, so its id and type are empty.
    const template = options.getTemplate ? options.getTemplate() : { id: '', type: '' }
    if (!template) return toast('暂无可分享的图片')

    if (button.content !== 'link') await copyText()
    const images = await createImages(button)
    if (button.content === 'link') await copyLink(info.h5ShareInfo!)
    countShare(button, info, template)
    try {
      openOtherApp(button, info, images)
    } finally {
      await options.onShared?.()
    }
  }

  /** Copies the text that the user can paste next to the images. If this fails, the images are shared without it. */
  async function copyText(): Promise<void> {
    const text = options.getText?.()
    if (!text?.trim()) return
    await host.copyText({ text }).then(() => toast('文案已复制'), logError)
  }

  /** Copies the link to a web page, so that the user can paste it in another app. */
  async function copyLink({ url, title }: WebPage): Promise<void> {
    const text = options.copiesTitle && title ? `${url}  ${title}` : url
    await runStep(host.copyText({ text }), '复制失败，请重试')
    toast('已复制')
  }

  /** Adds the share to the usage statistics and reports it to the server. The user doesn't wait for these requests. */
  function countShare(button: ShareButton, info: Partial<ShareInfo>, template: { id: Id; type: Id }): void {
    if (options.clickEvent) {
      const [page, eventName] = options.clickEvent
      clickReport({ page, eventName })
    }
    if (options.isReported === false) return
    const report = {
      path: button.path,
      shareId: info.shareId ?? '',
      templateId: template.id,
      templateType: template.type,
    }
    updateShareSucceed(report).catch(logError)
  }

  /** Creates the shared images, and saves them to the album if the button or the options require it. */
  async function createImages({ content }: ShareButton): Promise<string[]> {
    if (!options.drawImages) return []
    const { drawing: loadingText, done: doneText } = options.messages ?? { drawing: '图片下载中...' }
    const savesImages = options.savesToAlbum || content === 'album'
    const endLoading = openLoading(loadingText, { hasTimeout: false })
    try {
      const images = await runStep(options.drawImages(), '图片生成失败，请重试')
      if (savesImages) await runStep(saveToAlbum(images), '图片保存失败，请重试')
      const message = doneText ?? (savesImages ? '图片下载成功' : '')
      if (message) toast(message)
      return images
    } finally {
      endLoading()
    }
  }

  /** The images that a failed attempt has saved. The next attempt skips them, so that the album has no duplicates. */
  let savedImages: string[] = []
  /** Saves the images to the phone's album. Stops if the user leaves the screen. */
  async function saveToAlbum(images: string[]): Promise<void> {
    if (!(await requestSavePermission())) throw new Error('The user has not allowed access to the album')
    // Save one after the other, because the album shows the images in the order in which they were saved.
    for (const [index, path] of images.entries()) {
      if (savedImages[index] === path) continue
      if (!page.isTop()) return
      await host.saveToAlbum({ path })
      savedImages[index] = path
    }
    savedImages = []
  }

  /**
   * Sends an image, a web page or a mini program to WeChat. If a link was copied or images were saved to the album, only
   * opens the other app, in which the user inserts them.
   */
  function openOtherApp(button: ShareButton, info: Partial<ShareInfo>, images: string[]): void {
    const { content, to, app } = button
    if (content === 'album' || content === 'link') {
      // The buttons "保存图片" and "复制链接" open no other app.
      if (app !== undefined) launchApp(app)
      return
    }
    const image = options.chooseImage?.(images) ?? images[0]
    const message = createWeChatMessage(content, info, image)
    // Don't wait: the promise is settled when the user has finished in WeChat.
    host.share({ to: to!, ...message }).catch(logError)
  }

  /** Returns the message for WeChat. A web page and a mini program are shown as a card with a title and an image. */
  function createWeChatMessage(
    content: 'image' | 'web' | 'miniProgram',
    info: Partial<ShareInfo>,
    image: string | undefined,
  ) {
    if (content === 'image') return { kind: 'image' as const, path: image! }

    const webPage = info.h5ShareInfo
    const { title = webPage?.title ?? '', summary = webPage?.content ?? '' } = options.getCard?.() ?? {}
    if (content === 'web') {
      // The image is 160 × 120 pixels large and has a quality of 50 %.
      const imageUrl = webPage?.imageUrl ? getThumbnailUrl(webPage.imageUrl, 160, 120, 50) : ''
      return { kind: 'web' as const, href: webPage?.url ?? '', title, summary, imageUrl }
    }

    // The cover is 320 × 240 pixels large and has a quality of 100 %.
    const coverUrl = info.coverImage ? getThumbnailUrl(info.coverImage, 320, 240, 100) : ''
    const miniProgram = {
      id: info.originalId ?? '',
      path: info.pagePath ?? '',
      type: info.miniProgramType || 0,
      webUrl: settings.mobileUrl,
    }
    return { kind: 'miniProgram' as const, title, imageUrl: image ?? coverUrl, miniProgram }
  }

  return { buttons: options.buttons, record: options.record, share }
}

export type Sharing = ReturnType<typeof useShare>
