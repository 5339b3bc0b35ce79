/**
 * What a screen needs besides its route when a test opens it. Each module has a file with such samples. Their keys are
 * the paths of the screens inside of the module folder.
 */
export interface Sample {
  query?: Record<string, unknown>
  /** Messages that the screen expects from the screen that opened it, by name. */
  channelMessages?: Record<string, unknown>
}
export type Samples = Record<string, Sample>
