import type { launchApp } from '@/common/helpers/tools'

/**
 * What a button passes on: a picture, a web page or a mini program right into a chat; or the pictures by way of the
 * album, a link by way of the clipboard, which the user then puts into the app that opens.
 */
type Given = 'image' | 'web' | 'miniProgram' | 'album' | 'link'

export interface ShareButton {
  text: string
  icon: string
  /** Under which the share is reported. */
  path: 'wx' | 'wxpyq' | 'qywx' | 'bc' | 'fz' | 'dy' | 'ks'
  content: Given
  to?: 'friend' | 'moments'
  app?: Parameters<typeof launchApp>[0]
}

const button = (text: string, icon: string, rest: Omit<ShareButton, 'text' | 'icon'>): ShareButton => ({
  text,
  icon: `app-icon/${icon}.png`,
  ...rest,
})

export const weChatFriendButton = (content: Exclude<Given, 'link'>) =>
  button('微信', 'share/001', { path: 'wx', content, to: 'friend', app: 0 })
export const weChatMomentsButton = (content: 'image' | 'web' | 'album') =>
  button('朋友圈', 'share/002', { path: 'wxpyq', content, to: 'moments', app: 0 })
export const weComButton = (content: 'album' | 'link') =>
  button('企业微信', 'share/006', { path: 'qywx', content, app: 1 })
export const douyinButton = (content: 'album' | 'link') =>
  button(content === 'link' ? '抖音' : '抖音好友', 'home/icon/009', { path: 'dy', content, app: 2 })
export const kuaishouButton = button('快手', 'home/icon/021', { path: 'ks', content: 'link', app: 3 })
export const albumButton = button('保存图片', 'share/003', { path: 'bc', content: 'album' })
export const copyLinkButton = button('复制链接', 'share/008', { path: 'fz', content: 'link' })

export const linkButtons = [
  weChatFriendButton('web'),
  weChatMomentsButton('web'),
  weComButton('link'),
  douyinButton('link'),
  kuaishouButton,
  copyLinkButton,
]
