/**
 * Messages between an opening screen and the screen it opens: name and value. Each subject adds its own by
 * declaration merging, like `AppEvents`.
 */
export interface ChannelMessages {
  /** The usual name for what a screen is given beside its query. */
  acceptDataFromOpenerPage: OpenerData[keyof OpenerData]
}

/** What each screen takes under that name, by its route; the screen that declares it names it in its handler. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface OpenerData {}

type Name = keyof ChannelMessages
type Handler = (value: never) => void
/** Takes also a handler for one of the types that come under a name. */
type HandlerOf<Value> = { handle(value: Value): void }['handle']

/** One end of the channel. What is sent before the other end listens is kept until it does. */
export class Channel {
  private peer?: Channel
  private handlers = new Map<string, Handler>()
  private kept: { name: string; value: unknown }[] = []

  static pair(): [Channel, Channel] {
    const ends: [Channel, Channel] = [new Channel(), new Channel()]
    ends[0].peer = ends[1]
    ends[1].peer = ends[0]
    return ends
  }

  emit<N extends Name>(name: N, value: ChannelMessages[N]): void {
    this.peer?.receive(name, value)
  }

  on<N extends Name>(name: N, handler: HandlerOf<ChannelMessages[N]>): void {
    this.handlers.set(name, handler as Handler)
    const waiting = this.kept.filter(message => message.name === name)
    this.kept = this.kept.filter(message => message.name !== name)
    for (const message of waiting) this.receive(name, message.value)
  }

  private receive(name: string, value: unknown): void {
    const handler = this.handlers.get(name)
    if (handler) handler(value as never)
    else this.kept.push({ name, value })
  }
}
