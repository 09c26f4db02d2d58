/** Where records come from that another program has issued: its export, an e-invoice, or what an assistant has read. */
export const importSources = Object.freeze(['sevdesk', 'einvoice', 'ai'] as const)
export type ImportSource = (typeof importSources)[number]

export const isImportSource = (value: unknown): value is ImportSource =>
  typeof value === 'string' && (importSources as readonly string[]).includes(value)

/** Imported records are read, paid and removed here, and never edited, cancelled or reminded of. */
export const isImportedRecord = (record: { importedFrom?: unknown } | null | undefined): boolean =>
  isImportSource(record?.importedFrom)
