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
  /** Where the gear is handed over, if not at the provider's address. */
  locationOverride?: string
  notes?: string
  pickupPerson?: PickupPerson | null
  returnPerson?: PickupPerson | null
  sentAt?: string
  sentVia?: 'server' | 'mailto'
  /** The account that last changed the appointment. */
  updatedBy?: string
}

/** Appointments by the id of the provider; for a crew member that is "__crew_", their id and "__". */
export type ProviderAppointments = Readonly<Record<string, ProviderPickupAppointment>>

declare module '@/types/project' {
  interface ProjectSections {
    providerPickupAppointments?: ProviderAppointments
  }
}

export const providerPickupAppointments = projectSection('providerPickupAppointments')
