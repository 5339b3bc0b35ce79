/**
 * Messages between an opening screen and the screen it opens: name and value. Each subject adds its own by
 * declaration merging, like `AppEvents`.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface ChannelMessages {}

type Name = keyof ChannelMessages
type Handler = (value: never) => void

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

  on<N extends Name>(name: N, handler: (value: ChannelMessages[N]) => void): void {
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
