import manageApproval from './manageApproval'
import manageAuction from './manageAuction'
import manageCar from './manageCar'
import manageClue from './manageClue'
import manageCommon from './manageCommon'
import manageCustomer from './manageCustomer'
import manageFinance from './manageFinance'
import manageOrder from './manageOrder'
import manageOther from './manageOther'
import manageShareStock from './manageShareStock'
import manageThirdSync from './manageThirdSync'
import manageWorkOrder from './manageWorkOrder'
import pages from './pages'
import type { RouteEntry } from '@/runtime'

/** The routes of all screens, module by module. */
export const routes: RouteEntry[] = [
  ...pages,
  ...manageCustomer,
  ...manageClue,
  ...manageWorkOrder,
  ...manageOrder,
  ...manageFinance,
  ...manageCar,
  ...manageApproval,
  ...manageCommon,
  ...manageAuction,
  ...manageShareStock,
  ...manageOther,
  ...manageThirdSync,
]
