/** For what failed with nobody left to tell: the service's refusals were already shown to the user. */
export function logError(failure: unknown): void {
  if (failure instanceof Error) console.error(failure)
}
