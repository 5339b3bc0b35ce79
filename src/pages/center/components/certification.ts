import { useRecord } from '@/blocks/record/record'
import { getPersonInfo } from '@/common/api/module/system'
import { CertificationStatus } from '@/common/api/types/system'
import { whenUserLoaded } from '@/store'
import { institutionRefreshEvents } from '../events'

/** Loads the certification status of the institution, and whether the user may see it and request a certification. */
export const usePersonInfo = () =>
  useRecord({
    load: () => whenUserLoaded(({ id: userId }) => getPersonInfo({ userId })),
    refreshOn: institutionRefreshEvents,
  })

const certificationColors: Record<string, string> = {
  [CertificationStatus.rejected]: 'red',
  [CertificationStatus.inReview]: 'orange',
  [CertificationStatus.certified]: 'green',
}

/** Returns the CSS class for the color of a certification status. Undefined if the status isn't shown. */
export const getCertificationColor = (status?: CertificationStatus) => certificationColors[String(status)]
