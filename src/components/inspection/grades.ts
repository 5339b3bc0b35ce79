/** Of an intake inspection, by its grade. */
export const gradeColors: Record<string, string> = {
  A: '#FF0000',
  B: '#FEA502',
  C: '#34C759',
  D: '#FF6600',
  E: '#666666',
}

/** "W" waits for its inspection. */
export const isGraded = (code?: string) => !!code && code !== 'W'
