/** The `assessDetectionStatus` of a car whose inspection is complete. Only then its listing mentions the inspection. */
export const completeInspection = '1,2,3,4,5,6,7'
