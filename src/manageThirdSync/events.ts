import type { ChosenPlatform } from '@/common/api/types/carManage'

declare module '@/runtime' {
  interface AppEvents {
    /** A car was published on a platform. */
    onRefreshThirdSync: []
  }
  interface ChannelMessages {
    /** The platforms on which a car is published, or from which it is withdrawn. */
    selectPlatfrom: ChosenPlatform[]
  }
}
