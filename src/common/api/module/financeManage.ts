/*
 * Declares the finance calls for three kinds of record: payments to sellers, collections from
 * buyers and the costs of cars. Each kind has a list that returns the shared row type FinanceRow,
 * and a detail call that takes the id of one record and returns a type of its own. Payments and
 * collections also have a change log and a to-do list.
 */
import { asForm, get, pathOnly, post } from '../endpoint'
import type {
  WithId,
  ConfigurableListQuery,
  LogRow,
  RecordTabQuery,
  TodoData,
  TodoQuery,
} from '../types/common'
import type { FinanceRow, PurchaseFinance, SaleFinance, CarCosts } from '../types/financeManage'

// Payments to the sellers of cars

export const getPurchaseFinanceList = post<ConfigurableListQuery, FinanceRow[]>(
  'erp-manage-finance/v1/purchaseFinances/pageList',
)
export const getPurchaseFinanceDetail = get<WithId, PurchaseFinance>(
  'erp-manage-finance/v1/purchaseFinances/{id}',
  pathOnly,
)
/**
 * The path itself contains {id}, so the log query has to carry the record's id under exactly that
 * key.
 */
export const getPurchaseFinanceLogList = get<RecordTabQuery<'id'>, LogRow[]>(
  'erp-manage-finance/v1/purchaseFinances/{id}/logPageList',
  asForm,
)
export const getPurchaseFinanceTaskPageList = post<TodoQuery, TodoData<FinanceRow>>(
  'erp-manage-finance/v1/purchaseFinances/taskPageList',
)

// Collections from the buyers of cars

export const getSaleFinanceList = post<ConfigurableListQuery, FinanceRow[]>(
  'erp-manage-finance/v1/saleFinances/pageList',
)
export const getSaleFinanceDetail = get<WithId, SaleFinance>(
  'erp-manage-finance/v1/saleFinances/{id}',
  pathOnly,
)
export const getSaleFinanceLogList = get<RecordTabQuery<'id'>, LogRow[]>(
  'erp-manage-finance/v1/saleFinances/{id}/logPageList',
)
export const getSaleFinanceTaskPageList = post<TodoQuery, TodoData<FinanceRow>>(
  'erp-manage-finance/v1/saleFinances/taskPageList',
)

// Costs of cars

export const getVehicleFinanceList = post<ConfigurableListQuery, FinanceRow[]>(
  'erp-manage-finance/v1/vehicleFinances/pageList',
)
export const getVehicleFinanceDetail = get<WithId, CarCosts>(
  'erp-manage-finance/v1/vehicleFinances/{id}',
  pathOnly,
)
