/** What texts of a layout may name in double braces, such as "{{customer.name}}". */
export const variableNames = [
  'customer.name',
  'customer.contact',
  'customer.street',
  'customer.postalCode',
  'customer.city',
  'customer.email',
  'customer.customerNumber',
  'customer.vatId',
  'profile.companyName',
  'profile.contactPerson',
  'profile.address',
  'profile.email',
  'profile.phone',
  'profile.iban',
  'profile.bic',
  'profile.taxNumber',
  'profile.vatId',
  'profile.taxIds',
  'project.name',
  'project.code',
  'project.shootingDates',
  'invoice.number',
  'invoice.date',
  'invoice.dueDate',
  'invoice.serviceDate',
  'invoice.reference',
  'invoice.subtotal',
  'invoice.taxAmount',
  'invoice.total',
] as const
export type VariableName = (typeof variableNames)[number]

/** What a text names that no paper knows: nothing is printed in its place. */
export const unknownVariables = (text = ''): string[] => [
  ...new Set(
    [...text.matchAll(/\{\{\s*([^{}]*?)\s*\}\}/g)].flatMap(([whole, name = '']) =>
      (variableNames as readonly string[]).includes(name) ? [] : whole,
    ),
  ),
]
