/**
 * The value of `assessDetectionStatus` if the inspection of a car is complete. The listing of the car mentions the
 * inspection only in this case.
 */
export const completeInspection = '1,2,3,4,5,6,7'
