/*
 * Declares two optional flags, both typed as `Value`.
 */
import type { Value } from './common'

export interface UpdateStatisticsParams {
  hideLoading?: Value
  hideErrorToast?: Value
}
