import { euerForm2025 } from './euerForm2025'
import { euerForm2026 } from './euerForm2026'
import { type VatForm, vatForm2025 } from './vatForm2025'
import { vatForm2026 } from './vatForm2026'

export type { EuerForm } from './euerForm2025'
export type { VatForm, VatLine } from './vatForm2025'

const vatForms = [vatForm2026, vatForm2025]

/** The form of the year, or the latest one before it. Its `year` says which one it is. */
export const vatFormOf = (year: number): VatForm => vatForms.find((form) => form.year <= year) ?? vatForm2025

export const euerFormOf = (year: number) => [euerForm2025, euerForm2026].find((form) => form.year === year)

/** Whether the file for the tax office can name its amounts. */
export const isEuerFormKnown = (year: number): boolean => !!euerFormOf(year)?.namespace
