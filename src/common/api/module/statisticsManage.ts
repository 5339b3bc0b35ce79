import { post, type Fields } from '../endpoint'
import { settings } from '@/settings'

export const updateStatistics = post<Fields<'hideLoading' | 'hideErrorToast'>>(
  `${settings.statisticsUrl}api/v1/events`,
)
