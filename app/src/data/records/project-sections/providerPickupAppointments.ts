import type { HandoverPerson } from '@/data/records/rentalTransactions'
import { projectSection } from '../../recordSection'

export interface ProviderPickupAppointment {
  /** What the provider was called when this was agreed: for calendars elsewhere, which can't look it up. */
  name?: string
  /** ISO 8601, like `returnAt`. */
  pickupAt?: string
  returnAt?: string
  /** Where the gear is handed over, if not at the provider's address. */
  locationOverride?: string
  notes?: string
  pickupPerson?: HandoverPerson | null
  returnPerson?: HandoverPerson | null
  sentAt?: string
  sentVia?: 'server' | 'mailto'
  /** The account that last changed the appointment. */
  updatedBy?: string
}

/** Appointments by the id of the provider; for a crew member that is their `crewProviderId`. */
export type ProviderAppointments = Readonly<Record<string, ProviderPickupAppointment>>

declare module '@/types/project' {
  interface ProjectSections {
    providerPickupAppointments?: ProviderAppointments
  }
}

export const providerPickupAppointments = projectSection('providerPickupAppointments')
