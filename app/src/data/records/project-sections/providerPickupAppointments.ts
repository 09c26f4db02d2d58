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
}

declare module '@/types/project' {
  interface ProjectSections {
    /** By the provider's id; that of a crew member is "__crew_", their id and "__". */
    providerPickupAppointments?: Readonly<Record<string, ProviderPickupAppointment>>
  }
}

export const providerPickupAppointments = projectSection('providerPickupAppointments')
