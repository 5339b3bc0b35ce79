import { watch } from 'vue'
import { createRowBuilder, type FormRow, type PhotoRules } from '@/blocks/form/formRows'
import { useIntentionLevels } from '@/blocks/form/intentionLevels'
import type { LeadFollowUpForm } from '@/common/api/types/clueManage'
import { readioList } from '@/common/helpers/data'
import { today } from '@/common/helpers/tools'
import { usePage } from '@/runtime'
import { useCommonStore, useStore } from '@/store'

const row = createRowBuilder<LeadFollowUpForm>()

/** A follow-up of today in the lead's store; without one in the current scope. */
export function newFollowUp() {
  const store = useStore()
  const { regionId = '', storeId = '', storeName = '' } = usePage().query
  const place = regionId || storeId ? { regionId, regionName: '', storeId, storeName } : store.scopeWithNames
  return {
    status: 1,
    followupType: '',
    isToShop: 0,
    intentionLevel: '',
    actualFollowupTime: today(),
    nextFollowupTime: '',
    ...place,
    ...store.getStoreWithRegion(place.storeId),
    content: '',
    picUrls: [],
    imageDeleteIds: [],
  }
}

export const goesOn = ({ status }: LeadFollowUpForm) => Number(status) === 1
export const succeeded = ({ status }: LeadFollowUpForm) => Number(status) === 3
/** Whoever was met in the shop has come to it. */
export const isMeeting = ({ followupType }: LeadFollowUpForm) => String(followupType) === '1'

/**
 * The rows that follow-ups of purchase and sales leads share. The intention level, of those that the region has, says
 * when the next follow-up is due; `canPlan`: the user may choose another day.
 */
export function useFollowUp(
  form: LeadFollowUpForm,
  { type, codes }: { type: 1 | 3; codes: PhotoRules['codes'] },
) {
  const common = useCommonStore()
  const canPlan = !!useStore().appConfigInfo.isCanEditNextFollowTime
  const intention = useIntentionLevels(
    type,
    () => String(form.regionId ?? ''),
    () => (form.intentionLevel = ''),
  )
  watch(
    () => form.intentionLevel,
    level => (form.nextFollowupTime = intention.getNextDate(level)),
  )
  watch(
    () => isMeeting(form),
    met => met && (form.isToShop = 1),
  )

  const rows = {
    followupType: row.buttons('followupType', '跟进类型', {
      options: () => common.followUpType,
      required: true,
    }),
    isToShop: row.buttons('isToShop', '是否到店', {
      options: () => readioList,
      required: true,
      when: form => !isMeeting(form),
    }),
    intentionLevel: row.buttons('intentionLevel', '意向等级', {
      options: () => intention.levels,
      required: true,
      when: goesOn,
    }),
    actualFollowupTime: row.date('actualFollowupTime', '实际跟进时间'),
    nextFollowupTime: {
      field: 'nextFollowupTime',
      label: '下次跟进时间',
      control: canPlan ? 'date' : 'custom',
      earliest: form => (goesOn(form) ? form.actualFollowupTime : undefined),
      required: form => goesOn(form) && '请选择下次跟进时间',
    },
    content: row.multiline('content', '跟进内容', { max: 1000 }),
    picUrls: row.photos('picUrls', '添加图片', { photos: { codes } }),
  } satisfies Record<string, FormRow<LeadFollowUpForm>>
  return { rows, canPlan }
}
