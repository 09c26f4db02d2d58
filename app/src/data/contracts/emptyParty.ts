import type { ContractParty } from '@/data/records/contracts'

export const emptyParty: ContractParty = {
  name: '',
  company: '',
  street: '',
  zip: '',
  city: '',
  country: '',
  email: '',
  phone: '',
  taxId: '',
}
