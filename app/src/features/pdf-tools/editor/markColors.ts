/*
 * The palette offered for marks: five shared PDF colors and a yellow.
 */
import { BLACK, BRAND_NAVY, STATUS_AMBER, STATUS_GREEN, STATUS_RED } from '@/shared/utils/pdfColors'

export const markerYellow = '#ffdd00'
export const inkColors = [BLACK, BRAND_NAVY, STATUS_RED, STATUS_GREEN, STATUS_AMBER, markerYellow]
export const firstInk = BRAND_NAVY
