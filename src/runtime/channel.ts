/**
 * The messages between a screen and the screen that it opens: names and types of the values. Other files add their
 * messages by declaration merging, like those of `AppEvents`.
 */
export interface ChannelMessages {
  /** Passes records to the opened screen that are not part of its query. */
  acceptDataFromOpenerPage: OpenerData[keyof OpenerData]
}

/** The data that each screen accepts from its opener, by route. Each screen declares its own type here. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface OpenerData {}

type MessageName = keyof ChannelMessages
type Handler = (value: never) => void
/** Written as a method, so that a handler may accept only one of the types that are sent under a name. */
type HandlerOf<Value> = { handle(value: Value): void }['handle']

/** One end of the connection between two screens. Keeps a message until the other screen listens to it. */
export class Channel {
  private otherEnd?: Channel
  private handlers = new Map<string, Handler>()
  private pendingMessages: { name: string; value: unknown }[] = []

  static pair(): [Channel, Channel] {
    const ends: [Channel, Channel] = [new Channel(), new Channel()]
    ends[0].otherEnd = ends[1]
    ends[1].otherEnd = ends[0]
    return ends
  }

  emit<N extends MessageName>(name: N, value: ChannelMessages[N]): void {
    this.otherEnd?.receive(name, value)
  }

  on<N extends MessageName>(name: N, handler: HandlerOf<ChannelMessages[N]>): void {
    this.handlers.set(name, handler as Handler)
    const earlierMessages = this.pendingMessages.filter(message => message.name === name)
    this.pendingMessages = this.pendingMessages.filter(message => message.name !== name)
    for (const message of earlierMessages) this.receive(name, message.value)
  }

  private receive(name: string, value: unknown): void {
    const handler = this.handlers.get(name)
    if (handler) handler(value as never)
    else this.pendingMessages.push({ name, value })
  }
}
