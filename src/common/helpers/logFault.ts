/** For what failed with nobody left to tell: the service's refusals were already shown to the user. */
export function logFault(failure: unknown): void {
  if (failure instanceof Error) console.error(failure)
}
