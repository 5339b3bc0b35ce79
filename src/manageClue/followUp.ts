import { watch } from 'vue'
import { createRowBuilder, type FormRow, type PhotoRules } from '@/blocks/form/formRows'
import { useIntentionLevels } from '@/blocks/form/intentionLevels'
import type { LeadFollowUpForm } from '@/common/api/types/clueManage'
import { FollowUpStatus, followUpByVisit } from '@/common/api/types/common'
import type { IntentionLevelType } from '@/common/api/types/configManage'
import { readioList } from '@/common/helpers/data'
import { looseEqual } from '@/common/helpers/looseEqual'
import { today } from '@/common/helpers/tools'
import { usePage } from '@/runtime'
import { useCommonStore, useStore } from '@/store'

const row = createRowBuilder<LeadFollowUpForm>()

/**
 * Returns the default values of a new follow-up, which took place today. It belongs to the region and store of the lead,
 * which the detail screen passes in the query. If the query has none, it gets the region and store that the user has
 * selected in the app.
 */
export function createFollowUp() {
  const store = useStore()
  const { regionId = '', storeId = '', storeName = '' } = usePage().query
  const leadScope = { regionId, regionName: '', storeId, storeName }
  const hasLeadScope = regionId || storeId
  const scope = hasLeadScope ? leadScope : store.scopeWithNames
  return {
    status: FollowUpStatus.continues as number,
    followupType: '',
    isToShop: 0,
    intentionLevel: '',
    actualFollowupTime: today(),
    nextFollowupTime: '',
    ...scope,
    // Adds the region and the names of the store, if the user may see this store.
    ...store.getStoreWithRegion(scope.storeId),
    content: '',
    picUrls: [],
    imageDeleteIds: [],
  }
}

/** Whether the staff member will contact the customer again. */
export const willContinue = ({ status }: LeadFollowUpForm) => Number(status) === FollowUpStatus.continues
/** Whether the lead ends with success: "成交" (deal) for sales leads, "信息真实" (confirmed) for purchase leads. */
export const isDeal = ({ status }: LeadFollowUpForm) => Number(status) === FollowUpStatus.deal
/** Whether the customer and the staff member have met. A meeting always counts as a visit to the store. */
export const isVisit = ({ followupType }: LeadFollowUpForm) => looseEqual(followupType, followUpByVisit)

/**
 * Creates the form rows that follow-ups of purchase and sales leads share. When the user selects an intention level, the
 * date of the next follow-up is filled in. Also returns whether the user may change this date (`canEditNextDate`).
 */
export function useFollowUpRows(
  form: LeadFollowUpForm,
  { levelType, photoCodes }: { levelType: IntentionLevelType; photoCodes: PhotoRules['codes'] },
) {
  const common = useCommonStore()
  const canEditNextDate = !!useStore().appConfigInfo.isCanEditNextFollowTime
  const getRegionId = () => String(form.regionId ?? '')
  // Each region has its own levels. When other levels have loaded, the user must select one of them.
  const clearSelectedLevel = () => (form.intentionLevel = '')
  const intentionLevels = useIntentionLevels(levelType, getRegionId, clearSelectedLevel)
  watch(
    () => form.intentionLevel,
    levelCode => (form.nextFollowupTime = intentionLevels.getNextDate(levelCode)),
  )
  // If the customer and the staff member have met, this counts as a visit to the store.
  watch(
    () => isVisit(form),
    hasMet => {
      if (hasMet) form.isToShop = 1
    },
  )

  const rows = {
    followupType: row.buttons('followupType', '跟进类型', {
      options: () => common.followUpType,
      required: true,
    }),
    isToShop: row.buttons('isToShop', '是否到店', {
      options: () => readioList,
      required: true,
      when: form => !isVisit(form),
    }),
    intentionLevel: row.buttons('intentionLevel', '意向等级', {
      options: () => intentionLevels.levels,
      required: true,
      when: willContinue,
    }),
    actualFollowupTime: row.date('actualFollowupTime', '实际跟进时间'),
    nextFollowupTime: {
      field: 'nextFollowupTime',
      label: '下次跟进时间',
      control: canEditNextDate ? 'date' : 'custom',
      earliest: form => (willContinue(form) ? form.actualFollowupTime : undefined),
      required: form => willContinue(form) && '请选择下次跟进时间',
    },
    content: row.multiline('content', '跟进内容', { max: 1000 }),
    picUrls: row.photos('picUrls', '添加图片', { photos: { codes: photoCodes } }),
  } satisfies Record<string, FormRow<LeadFollowUpForm>>
  return { rows, canEditNextDate }
}
