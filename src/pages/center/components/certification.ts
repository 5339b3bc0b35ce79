import { useRecord } from '@/blocks/record/record'
import { getPersonInfo } from '@/common/api/module/system'
import type { CertificationStatus } from '@/common/api/types/system'
import { whenUserLoaded } from '@/store'
import { institutionEvents } from '../events'

/** What the signed-in user may see and do about the institution's certification. */
export const usePersonInfo = () =>
  useRecord({
    load: () => whenUserLoaded(({ id: userId }) => getPersonInfo({ userId })),
    refreshOn: institutionEvents,
  })

/** The colour of a state's own words, which come from the service; those of other states are not shown. */
export const stateColour = (status?: CertificationStatus) =>
  ({ '-1': 'red', 1: 'orange', 2: 'green' })[String(status)]
