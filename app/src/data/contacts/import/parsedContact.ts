import { generateId } from '@/shared/utils/generateId'

/** What a file says of somebody; empty where it says nothing. */
export interface ParsedContact {
  id: string
  name: string
  email: string
  phone: string
  department: string
  role: string
  company: string
  notes: string
}

export interface ParseResult {
  contacts: ParsedContact[]
  /** What was left out, in words. */
  errors: string[]
}

export const parsedContact = (fields: Partial<ParsedContact>): ParsedContact => ({
  name: '',
  email: '',
  phone: '',
  department: '',
  role: '',
  company: '',
  notes: '',
  ...fields,
  id: generateId(),
})
