import { projectSection } from '../../recordSection'

interface PickupPerson {
  name?: string
  email?: string
  phone?: string
  role?: string
  company?: string
}

export interface ProviderPickupAppointment {
  /** ISO 8601, like `returnAt`. */
  pickupAt?: string
  returnAt?: string
  /** Where it is not the provider's address. */
  locationOverride?: string
  notes?: string
  pickupPerson?: PickupPerson | null
  returnPerson?: PickupPerson | null
  sentAt?: string
  sentVia?: 'server' | 'mailto'
  /** The account that last changed it. */
  updatedBy?: string
}

/** By the id of the provider; that of a crew member is "__crew_", their id and "__". */
export type ProviderAppointments = Readonly<Record<string, ProviderPickupAppointment>>

declare module '@/types/project' {
  interface ProjectSections {
    providerPickupAppointments?: ProviderAppointments
  }
}

export const providerPickupAppointments = projectSection('providerPickupAppointments')
