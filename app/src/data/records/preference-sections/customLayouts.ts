import { preferenceSection } from '../../recordSection'

declare module '@/data/records/preferences' {
  interface Preferences {
    /** Papers are made with the layouts that the business has designed. */
    useCustomPdfLayouts?: boolean
  }
}

export const useCustomPdfLayouts = preferenceSection('useCustomPdfLayouts')
