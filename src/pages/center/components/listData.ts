import type { ListPage } from '@/blocks/list/pagedList'
import type { ResponseEnvelope } from '@/common/api/request'
import type { ListData } from '@/common/api/types/common'

/** Converts a response whose `data` contains both the rows and the number of all rows. */
export const listDataToPage = <Row>({ data }: ResponseEnvelope<ListData<Row>>): ListPage<Row> => ({
  rows: data?.list ?? [],
  total: data?.total ?? 0,
})
