/** The day from which on business papers have the head of all other papers. */
const firstShared = '2026-12-31'

/** Whether a paper went out when number and date still stood beside the address. It stays as its reader knows it. */
export const hadFormerHead = (issuedAt: string | null | undefined): boolean =>
  !!issuedAt && issuedAt < firstShared
