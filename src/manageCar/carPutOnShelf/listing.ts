/** The state of an inspection with all its areas done; the listing of any other car does not mention it. */
export const completeInspection = '1,2,3,4,5,6,7'
