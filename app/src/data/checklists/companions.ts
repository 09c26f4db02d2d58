import type { Companions } from '../companions'
import { readReturnLists, removeReturnLists, restoreReturnLists } from './returnLists'

export const companions: Companions = {
  export: readReturnLists,
  import: restoreReturnLists,
  remove: ({ id }) => removeReturnLists(id),
}
