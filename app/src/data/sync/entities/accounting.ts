import type { EntityDefinition } from '../entityRegistry'

/** Encrypted wherever they leave the device. The rest stays plain: the backend itself reads it. */
const sensitive = [
  'invoices',
  'customerQuotes',
  'orderConfirmations',
  'deliveryNotes',
  'billingDrafts',
  'expenses',
]

const plain = [
  'products',
  'invoiceTemplates',
  'pdfTemplates',
  'companies',
  'externalEntityMappings',
  'expenseCategories',
  'fixedAssets',
  'bankAccounts',
  'bankTransactions',
  'bankTransactionLinks',
  'bankTransactionAttachments',
  'cashRegisters',
  'cashBookEntries',
  'cashCounts',
  'chartOfAccounts',
  'fiscalYears',
]

const listOf = (type: string): EntityDefinition => ({
  type,
  stateKey: type,
  shape: 'list',
  keepsDeleted: true,
})

export default [...sensitive.map((type) => ({ ...listOf(type), sensitive: true })), ...plain.map(listOf)]
