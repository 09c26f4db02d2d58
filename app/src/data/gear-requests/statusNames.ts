import type { Translate } from '@/i18n'
import type { GearRequestStatus } from './gearRequest'

/** Newer servers may know more: then the word stands as it is. */
export const gearRequestStatusName = (t: Translate, status: GearRequestStatus): string =>
  ({
    requested: t('gearRequest.status.requested', 'Requested'),
    quoted: t('gearRequest.status.quoted', 'Quoted'),
    renegotiating: t('gearRequest.status.renegotiating', 'Counter-offer'),
    confirmed: t('gearRequest.status.confirmed', 'Agreed'),
    active: t('gearRequest.status.active', 'Picked up'),
    returned: t('gearRequest.status.returned', 'Returned'),
    completed: t('gearRequest.status.completed', 'Completed'),
    declined: t('gearRequest.status.declined', 'Declined'),
    cancelled: t('gearRequest.status.cancelled', 'Canceled'),
    expired: t('gearRequest.status.expired', 'Expired'),
  })[status] ?? status
