/*
 * Answers requests about messages from one shared list, counting, grouping and marking its entries
 * in place, so a changed `isRead` shows in the next unread counts.
 */
import { on, getPage, ApiError } from '../api'
import { messages } from '../records/messages'

/** The names of the message classes. The first class has the number 1. */
const classNames = [
  '车辆消息',
  '采购消息',
  '销售消息',
  '竞拍消息',
  '办证消息',
  '审批消息',
  '财务消息',
  '系统消息',
  '客户雷达',
]

on.get(
  'erp-system/v1/messages/getUnreadCont',
  ({ world }) => world.get(messages).filter(it => !it.isRead).length,
)

on.get('erp-system/v1/messages/classes', ({ world }) =>
  classNames.map((messageClassName, index) => {
    const classMessages = world.get(messages).filter(it => it.pushMessageClass === index + 1)
    // The first message counts as the latest, so the list has to hold the newest first. A class
    // without messages leaves this undefined and gets empty texts below.
    const [latest] = classMessages
    return {
      pushMessageClass: index + 1,
      messageClassName,
      unreadCount: classMessages.filter(it => !it.isRead).length,
      latestMessageDate: latest?.time.slice(5, 10) ?? '',
      latestMessageContent: latest?.longMessage ?? latest?.title ?? '',
    }
  }),
)

/** Returns the messages of one class, grouped by day. */
on.post('erp-system/v1/messages/page', ({ world, params }) => {
  const classMessages = world
    .get(messages)
    .filter(it => it.pushMessageClass === Number(params.pushMessageClass))
  // A Set keeps the first occurrence of each value, so the days stay in the order of the messages.
  // The paging below therefore counts days, not messages.
  const days = [...new Set(classMessages.map(it => it.time.slice(0, 10)))]
  const messagesByDay = days.map(day => ({
    pushTime: day,
    msgList: classMessages.filter(it => it.time.startsWith(day)),
  }))
  return getPage(messagesByDay, params)
})

on.put('erp-system/v1/messages/{id}/markRead', ({ world, params }) => {
  const message = world.get(messages).find(it => it.id === Number(params.id))
  if (!message) throw new ApiError('A0400', '消息不存在')
  message.isRead = 1
})

on.put('erp-system/v1/messages/markAllRead', ({ world, params }) => {
  for (const message of world.get(messages)) {
    if (message.pushMessageClass === Number(params.pushMessageClass)) message.isRead = 1
  }
})
