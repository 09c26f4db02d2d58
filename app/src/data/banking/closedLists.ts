/** How bank lines arrive. "sync" is a connection to the bank. */
export const bankSources = ['manual', 'csv', 'camt053', 'sync'] as const
export type BankSource = (typeof bankSources)[number]

export const bankStatuses = ['unmatched', 'suggested', 'matched', 'ignored'] as const
export type BankStatus = (typeof bankStatuses)[number]
