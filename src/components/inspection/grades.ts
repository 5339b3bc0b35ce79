/** The color for each grade of an intake inspection. */
export const gradeColors: Record<string, string> = {
  A: '#FF0000',
  B: '#FEA502',
  C: '#34C759',
  D: '#FF6600',
  E: '#666666',
}

/** Whether the inspection of a car has a grade. The code "W" means that the car is not inspected yet. */
export const isGraded = (gradeCode?: string) => !!gradeCode && gradeCode !== 'W'
