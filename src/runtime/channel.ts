/**
 * The messages between a screen and the screen that it opens: their names and the types of their values. Other files
 * add their own messages by declaration merging, as they do for `AppEvents`.
 */
export interface ChannelMessages {
  /** Passes records to the opened screen that are not part of its query. */
  acceptDataFromOpenerPage: OpenerData[keyof OpenerData]
}

/**
 * The data that a screen accepts from its opener, by route. Each screen declares the type of its own data in this
 * interface.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface OpenerData {}

type MessageName = keyof ChannelMessages
type Handler = (value: never) => void
/**
 * Written as a method, because TypeScript then accepts a handler for only one of the types that a message can have.
 */
type HandlerOf<Value> = { handle(value: Value): void }['handle']

/** One end of the connection between two screens. Keeps a message until the other screen listens to it. */
export class Channel {
  private otherEnd?: Channel
  private handlers = new Map<string, Handler>()
  private pendingMessages: { name: string; value: unknown }[] = []

  /** Creates a connection between two screens and returns its two ends. */
  static pair(): [Channel, Channel] {
    const ends: [Channel, Channel] = [new Channel(), new Channel()]
    ends[0].otherEnd = ends[1]
    ends[1].otherEnd = ends[0]
    return ends
  }

  /** Sends a message to the other screen. */
  emit<N extends MessageName>(name: N, value: ChannelMessages[N]): void {
    this.otherEnd?.receive(name, value)
  }

  /** Listens to a message. The handler also receives messages that were sent before this call. */
  on<N extends MessageName>(name: N, handler: HandlerOf<ChannelMessages[N]>): void {
    this.handlers.set(name, handler as Handler)
    const earlierMessages = this.pendingMessages.filter(message => message.name === name)
    this.pendingMessages = this.pendingMessages.filter(message => message.name !== name)
    for (const message of earlierMessages) this.receive(name, message.value)
  }

  /** Passes a message to its handler, or keeps the message until there is a handler. */
  private receive(name: string, value: unknown): void {
    const handler = this.handlers.get(name)
    if (handler) handler(value as never)
    else this.pendingMessages.push({ name, value })
  }
}
