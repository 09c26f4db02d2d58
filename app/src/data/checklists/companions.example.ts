import type { Example } from '../companions'
import { writeReturnList } from './returnLists'

export const example: Example = async ({ id }, text) => {
  writeReturnList('owned', id, { items: [{ id: 'body', condition: 'missing', notes: text }] })
}
