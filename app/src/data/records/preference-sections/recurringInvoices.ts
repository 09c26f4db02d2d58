import type { RecurringInvoiceSchedule } from '@/data/invoices'
import { rowsOf } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

declare module '@/data/records/preferences' {
  interface Preferences {
    recurringInvoices?: RecurringInvoiceSchedule[]
  }
}

export const recurringInvoices = preferenceSection('recurringInvoices', {
  read: rowsOf<RecurringInvoiceSchedule>,
  refersTo: {
    companyId: 'companies',
    productId: 'products',
    contactId: 'contacts',
    linkedProjectId: 'projects',
    linkedSubrentalId: 'rentalTransactions',
    linkedTimesheetId: 'timesheetProjects',
    generatedInvoiceIds: 'invoices',
  },
})
