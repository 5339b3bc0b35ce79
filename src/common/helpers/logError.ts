/** Logs an unexpected error. Skips error responses of the server, because the user has already seen their message. */
export function logError(error: unknown): void {
  if (error instanceof Error) console.error(error)
}
