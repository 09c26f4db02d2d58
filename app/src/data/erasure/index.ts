// Who asked to be forgotten, and what of their papers has to stay.

export { eraseFromProject } from './eraseFromProject'
export {
  type AllPapers,
  erasedCustomer,
  erasedMark,
  isErased,
  type NamedPaper,
  type PaperKind,
  papersOf,
} from './papers'
export { type Person, personOf, withoutSaid } from './person'
