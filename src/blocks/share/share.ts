import { onScopeDispose } from 'vue'
import { updateShareSucceed } from '@/common/api/module/carManage'
import type { ShareInfo, ShareTemplate } from '@/common/api/types/carManage'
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

export interface SharingOptions {
  buttons: ShareButton[]
  /** What is shared. Before it has come there are no buttons. */
  record: { data?: Partial<ShareInfo>; loaded: boolean; loadStatus: string; loadMore(): unknown }
  /** False for what nobody counts. */
  isReported?: boolean
  /** Page and name under which the taps are counted. */
  clickEvent?: [page: string, eventName: string]
  /** Copied first, if there is any, to be pasted beside the pictures; a button that copies a link leaves it out. */
  getText?(): string
  /** The poster whose picture is shared; without one there is nothing to share. */
  getTemplate?(): Pick<ShareTemplate, 'id' | 'type'> | undefined
  /** The pictures; the first one goes into a chat unless `chosen` names another. */
  drawImages?(): Promise<string[]>
  chooseImage?(pictures: string[]): string | undefined
  /** The pictures go to the album whatever the button. */
  savesToAlbum?: boolean
  /** What is said while they are drawn and when they are done; without `done`, that they are in the album. */
  messages?: { drawing: string; done?: string }
  /** Of the card in the chat, if not those of the shared page. */
  getCard?(): { title?: string; summary?: string }
  /** A copied link is followed by its title, if it has one. */
  copiesTitle?: boolean
  /** Once it has been reported, whatever became of it. The next tap waits for this. */
  onShared?(): unknown
}

/** The way of every share: copy the text, draw, save, count, report, send or open the other app. */
export function useShare(options: SharingOptions) {
  const page = usePage()
  onScopeDispose(clearImageCache)
  let isBusy = false

  /** A step that fails ends the share with a word; whoever has left, without one. No other app opens then. */
  async function step<Result>(step: Promise<Result>, words: string): Promise<Result> {
    const result = await step.catch((error: unknown) => {
      if (page.isTop()) toast(error instanceof UnavailableImage ? '有图片已失效，请更换图片' : words)
      throw error
    })
    if (!page.isTop()) throw new Error('the screen was left')
    return result
  }

  async function share(button: ShareButton): Promise<void> {
    if (isBusy) return
    isBusy = true
    try {
      await take(button)
    } catch (error) {
      logError(error)
    } finally {
      isBusy = false
    }
  }

  async function take(button: ShareButton): Promise<void> {
    const { getText, isReported, clickEvent } = options
    const info = options.record.data!
    const isPage = button.content === 'web' || button.content === 'link'
    if (isPage && !info.h5ShareInfo?.url) return toast('暂无可分享的链接')
    const template = options.getTemplate ? options.getTemplate() : { id: '', type: '' }
    if (!template) return toast('暂无可分享的图片')
    const words = getText?.()
    if (words?.trim() && button.content !== 'link') {
      // The pictures go out without it too.
      await host.copyText({ text: words }).then(() => toast('文案已复制'), logError)
    }
    const pictures = await picturesFor(button)
    if (button.content === 'link') {
      const { url, title } = info.h5ShareInfo!
      const link = options.copiesTitle && title ? `${url}  ${title}` : url
      await step(host.copyText({ text: link }), '复制失败，请重试')
      toast('已复制')
    }
    if (clickEvent) clickReport({ page: clickEvent[0], eventName: clickEvent[1] })
    if (isReported !== false) {
      const report = {
        path: button.path,
        shareId: info.shareId ?? '',
        templateId: template.id,
        templateType: template.type,
      }
      updateShareSucceed(report).catch(logError)
    }
    try {
      await pass(button, info, pictures)
    } finally {
      await options.onShared?.()
    }
  }

  async function picturesFor({ content }: ShareButton): Promise<string[]> {
    if (!options.drawImages) return []
    const { drawing, done } = options.messages ?? { drawing: '图片下载中...' }
    const isSaved = options.savesToAlbum || content === 'album'
    const endLoading = openLoading(drawing, { hasTimeout: false })
    try {
      const pictures = await step(options.drawImages(), '图片生成失败，请重试')
      if (isSaved) await step(save(pictures), '图片保存失败，请重试')
      const said = done ?? (isSaved && '图片下载成功')
      if (said) toast(said)
      return pictures
    } finally {
      endLoading()
    }
  }

  /** What an unfinished try has put into the album: the next one goes on from there. */
  let saved: string[] = []
  async function save(pictures: string[]): Promise<void> {
    if (!(await requestSavePermission())) throw new Error('album refused')
    // One after the other: the album shows them in this order.
    for (const [at, path] of pictures.entries()) {
      if (saved[at] === path) continue
      if (!page.isTop()) return
      await host.saveToAlbum({ path })
      saved[at] = path
    }
    saved = []
  }

  async function pass({ content, to, app }: ShareButton, info: Partial<ShareInfo>, pictures: string[]) {
    const { url, imageUrl, ...page } = info.h5ShareInfo ?? { url: '', imageUrl: '', title: '', content: '' }
    const { title = page.title ?? '', summary = page.content ?? '' } = options.getCard?.() ?? {}
    if (content === 'album' || content === 'link') return app !== undefined && launchApp(app)
    const picture = options.chooseImage?.(pictures) ?? pictures[0]
    const given = {
      image: () => ({ kind: 'image' as const, path: picture! }),
      web: () => ({
        kind: 'web' as const,
        href: url,
        title,
        summary,
        imageUrl: imageUrl ? getThumbnailUrl(imageUrl, 160, 120, 50) : '',
      }),
      miniProgram: () => ({
        kind: 'miniProgram' as const,
        title,
        imageUrl: picture ?? (info.coverImage ? getThumbnailUrl(info.coverImage, 320, 240, 100) : ''),
        miniProgram: {
          id: info.originalId ?? '',
          path: info.pagePath ?? '',
          type: info.miniProgramType || 0,
          webUrl: settings.mobileUrl,
        },
      }),
    }
    // Nobody waits for what the user does over there.
    host.share({ to: to!, ...given[content]() }).catch(logError)
  }

  return { buttons: options.buttons, record: options.record, share }
}

export type Sharing = ReturnType<typeof useShare>
