import type { ChosenPlatform } from '@/common/api/types/carManage'

declare module '@/runtime' {
  interface AppEvents {
    /** A car was published on a listing platform or taken down from it. */
    onRefreshThirdSync: []
  }
  interface ChannelMessages {
    /** The listing platforms that the user has selected to publish a car or to take it down. */
    selectPlatfrom: ChosenPlatform[]
  }
}
