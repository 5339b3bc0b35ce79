/**
 * What a screen is opened with where it needs more than its route: a query, and what its opener hands over on the
 * channel. Each package has a file of them, by the screen's path below the package.
 */
export interface Sample {
  query?: Record<string, unknown>
  channelMessages?: Record<string, unknown>
}
export type Samples = Record<string, Sample>
