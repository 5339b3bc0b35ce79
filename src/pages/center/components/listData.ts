import type { ListPage } from '@/blocks/list/pagedList'
import type { ResponseEnvelope } from '@/common/api/request'
import type { ListData } from '@/common/api/types/common'

/** The rows of an answer that keeps them, and their number, inside its data. */
export const listDataOf = <Row>({ data }: ResponseEnvelope<ListData<Row>>): ListPage<Row> => ({
  rows: data?.list ?? [],
  total: data?.total ?? 0,
})
