import { settings } from '@/settings'
import { post } from '../endpoint'
import type { OpenRecord } from '../types/common'
import type { UpdateStatisticsParams } from '../types/statisticsManage'

export const updateStatistics = post<UpdateStatisticsParams, OpenRecord>(
  `${settings.statisticsUrl}api/v1/events`,
)
