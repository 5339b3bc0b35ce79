import type { launchApp } from '@/common/helpers/tools'

/**
 * What a button shares, and how:
 * - `image`, `web` (a link to a web page) and `miniProgram` are sent directly to WeChat.
 * - `album` saves the images to the album. The user inserts them in the other app, which the button opens.
 * - `link` copies a link. The user pastes it in the other app, which the button opens.
 */
type SharedContent = 'image' | 'web' | 'miniProgram' | 'album' | 'link'

export interface ShareButton {
  text: string
  icon: string
  /** The channel under which the server counts the share. */
  path: 'wx' | 'wxpyq' | 'qywx' | 'bc' | 'fz' | 'dy' | 'ks'
  content: SharedContent
  /** Where WeChat shows the content: in a chat, or in the moments (朋友圈) of the user. */
  to?: 'friend' | 'moments'
  /** The app that opens after `album` or `link`. */
  app?: Parameters<typeof launchApp>[0]
}

/** The numbers by which `launchApp` knows the apps. */
const AppIndex = { weChat: 0, weCom: 1, douyin: 2, kuaishou: 3 } as const

/** Creates a button for sharing. `icon` is the path of its image, without "app-icon/" and ".png". */
const createButton = (
  text: string,
  icon: string,
  options: Omit<ShareButton, 'text' | 'icon'>,
): ShareButton => ({
  text,
  icon: `app-icon/${icon}.png`,
  ...options,
})

export const weChatFriendButton = (content: Exclude<SharedContent, 'link'>) =>
  createButton('微信', 'share/001', { path: 'wx', content, to: 'friend', app: AppIndex.weChat })
export const weChatMomentsButton = (content: 'image' | 'web' | 'album') =>
  createButton('朋友圈', 'share/002', { path: 'wxpyq', content, to: 'moments', app: AppIndex.weChat })
export const weComButton = (content: 'album' | 'link') =>
  createButton('企业微信', 'share/006', { path: 'qywx', content, app: AppIndex.weCom })
/** The button for Douyin. Images are sent to a friend, so the button has another label than for a link. */
export const douyinButton = (content: 'album' | 'link') =>
  createButton(content === 'link' ? '抖音' : '抖音好友', 'home/icon/009', {
    path: 'dy',
    content,
    app: AppIndex.douyin,
  })
export const kuaishouButton = createButton('快手', 'home/icon/021', {
  path: 'ks',
  content: 'link',
  app: AppIndex.kuaishou,
})
export const albumButton = createButton('保存图片', 'share/003', { path: 'bc', content: 'album' })
export const copyLinkButton = createButton('复制链接', 'share/008', { path: 'fz', content: 'link' })

/** The buttons for sharing a web page. */
export const linkButtons = [
  weChatFriendButton('web'),
  weChatMomentsButton('web'),
  weComButton('link'),
  douyinButton('link'),
  kuaishouButton,
  copyLinkButton,
]
