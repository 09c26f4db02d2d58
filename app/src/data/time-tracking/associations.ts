/** Producers' associations, by the keys under which timesheets name them. */
export const associations = {
  produktionsallianz: 'Produktionsallianz',
  aafp: 'AAFP',
  faf: 'FAF',
} as const

export const associationName = (key: string | null | undefined): string =>
  Object.hasOwn(associations, key ?? '') ? associations[key as keyof typeof associations] : ''
