/** Where a page ends. Rows of one moment share their time, so it takes the id too. */
export interface PageEnd {
  id: string
  created_at: string
}

/** A filter for `or`: all rows that come after that one where the newest stand first. */
export const olderThan = ({ id, created_at }: PageEnd): string =>
  `created_at.lt."${created_at}",and(created_at.eq."${created_at}",id.lt."${id}")`
