/*
 * Posts event objects to the statistics server, whose address in the settings must end in a slash.
 */
import { settings } from '@/settings'
import { post } from '../endpoint'

export const updateStatistics = post<object>(`${settings.statisticsUrl}api/v1/events`)
