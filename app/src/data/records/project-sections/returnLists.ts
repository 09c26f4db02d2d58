import { isRecord } from '@/shared/utils/plain'
import { mapRecords, rowsOf, withFields } from '@/shared/utils/shape'
import type { ProviderAssignment } from '@/types'
import { projectSection } from '../../recordSection'
import type { ReturnCondition } from '../checklistTemplates'

export interface ReturnItem {
  id: string
  condition?: ReturnCondition
  /** Since when the condition is known; the return may be finalized days later, and again. */
  notedAt?: string
  /** The same time where a sub-rental that came back set the condition: once somebody sets it by hand, they differ. */
  notedByRentalAt?: string | undefined
  /** How many of the row's units are broken or missing; absent where all are. */
  count?: number
  /** What is missing, as the gear list had it: the row may leave the list before the thing turns up. */
  row?: {
    name: string
    quantity: number
    /** The house that gets it back; own gear, and rented gear of an unnamed house, have none. */
    houseId?: string | undefined
    /** Who gets the gear back, where that is no house: somebody of the crew, or the client. */
    supplier?: ProviderAssignment | undefined
  }
  /** Since when the loss stands on an invoice. */
  invoicedAt?: string
  notes?: string
}

/** What came back of one project. Several people tick at once, on their own phones. */
export interface ReturnList {
  items: ReturnItem[]
  isFinalized?: boolean
  finalizedAt?: string
  finalizedBy?: string
}

export interface ReturnLists {
  owned?: ReturnList
  rental?: ReturnList
}

declare module '@/types/project' {
  interface ProjectSections {
    returnLists?: ReturnLists
  }
}

const readList = (stored: unknown): ReturnList => {
  const list = (isRecord(stored) ? stored : {}) as Partial<ReturnList>
  return withFields(list as ReturnList, {
    items: mapRecords<ReturnItem>(rowsOf(list.items), (item) => item),
  })
}

export const returnLists = projectSection('returnLists', {
  read: (stored) => {
    const lists = (isRecord(stored) ? stored : {}) as ReturnLists
    return withFields(lists, {
      ...(lists.owned && { owned: readList(lists.owned) }),
      ...(lists.rental && { rental: readList(lists.rental) }),
    })
  },
  refersTo: { houseId: 'userRentalHouses' },
})
