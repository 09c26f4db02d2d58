/** Groups in the order in which the list of tours shows them. */
export const tourGroups = ['begin', 'project', 'gear', 'people', 'business', 'tools', 'data'] as const
export type TourGroup = (typeof tourGroups)[number]

/** What somebody has to have before a tour can show anything. */
export type TourNeed = 'project' | 'ownedGear' | 'timesheet' | 'account'

interface TourMeta {
  group: TourGroup
  /** The page on which help offers the tour, as `topicMeta` names pages: "/settings#backup" is that section alone. */
  page: string
  needs?: readonly TourNeed[]
}

/** What a tour's file doesn't say. */
export const tourMeta: ReadonlyMap<string, TourMeta> = new Map<string, TourMeta>([
  ['first-time-setup', { group: 'begin', page: '/' }],
  ['creating-project', { group: 'begin', page: '/' }],
  ['mastering-search', { group: 'begin', page: '/search' }],
  ['keyboard-shortcuts', { group: 'begin', page: '/settings#keyboard' }],
  ['quick-switcher', { group: 'begin', page: '/' }],
  ['using-templates', { group: 'begin', page: '/templates', needs: ['project'] }],
  ['mobile-workflows', { group: 'begin', page: '/settings#general' }],
  ['gear-list', { group: 'project', page: 'project/gear-list', needs: ['project'] }],
  ['calendar-basics', { group: 'project', page: '/calendar' }],
  ['call-sheets', { group: 'project', page: 'project/call-sheets', needs: ['project'] }],
  ['auto-gear', { group: 'project', page: 'project/auto-gear', needs: ['project'] }],
  ['production-dashboard', { group: 'project', page: '/production-dashboard', needs: ['project'] }],
  ['project-metadata', { group: 'project', page: 'project/general', needs: ['project'] }],
  ['pdf-export', { group: 'project', page: 'project/gear-list', needs: ['project'] }],
  ['bulk-editing', { group: 'project', page: 'project/gear-list', needs: ['project'] }],
  ['checklists', { group: 'project', page: 'project/rental', needs: ['project'] }],
  ['episodes-workflow', { group: 'project', page: 'project/preproduction', needs: ['project'] }],
  ['cast-day-spread', { group: 'project', page: 'project/preproduction', needs: ['project'] }],
  ['calendar-feeds', { group: 'project', page: '/calendar/feeds', needs: ['account'] }],
  ['shared-documents', { group: 'project', page: '/shared-documents' }],
  ['device-library', { group: 'gear', page: '/device-library' }],
  ['owned-gear', { group: 'gear', page: '/owned-gear' }],
  ['gear-qr', { group: 'gear', page: '/owned-gear', needs: ['ownedGear', 'project'] }],
  ['timeline', { group: 'gear', page: '/owned-gear', needs: ['ownedGear'] }],
  ['analytics', { group: 'gear', page: '/production-dashboard', needs: ['ownedGear'] }],
  ['rental-houses', { group: 'gear', page: '/rental-houses' }],
  ['subrentals', { group: 'gear', page: '/subrentals', needs: ['ownedGear'] }],
  ['insurance-valuation', { group: 'gear', page: '/insurance', needs: ['ownedGear'] }],
  ['damage-reports', { group: 'gear', page: '/damage-reports' }],
  ['ata-carnet', { group: 'gear', page: 'project/carnet', needs: ['project'] }],
  ['accessories-store', { group: 'gear', page: '/store' }],
  ['managing-contacts', { group: 'people', page: '/contacts' }],
  ['time-tracking', { group: 'people', page: '/time-tracking', needs: ['timesheet'] }],
  ['user-profile', { group: 'people', page: '/settings#account', needs: ['account'] }],
  ['collaboration', { group: 'people', page: 'project/general', needs: ['account', 'project'] }],
  ['sharing-permissions', { group: 'people', page: 'project/general', needs: ['account', 'project'] }],
  ['field-locks-collab', { group: 'people', page: 'project/general', needs: ['project'] }],
  ['connected-crew', { group: 'people', page: '/contacts', needs: ['account'] }],
  ['invoicing', { group: 'business', page: '/accounting/invoices' }],
  ['products-catalogue', { group: 'business', page: '/settings/accounting/products' }],
  ['recurring-invoices', { group: 'business', page: '/settings/accounting/recurring' }],
  ['quotes', { group: 'business', page: '/accounting/quotes' }],
  ['order-confirmations', { group: 'business', page: '/accounting/order-confirmations' }],
  ['delivery-notes', { group: 'business', page: '/accounting/delivery-notes' }],
  ['expenses', { group: 'business', page: '/accounting/expenses' }],
  ['einvoice-inbox', { group: 'business', page: '/settings/accounting/e-invoice-inbox', needs: ['account'] }],
  ['travel-expenses', { group: 'business', page: '/accounting/expenses/travel' }],
  ['banking', { group: 'business', page: '/accounting/banking' }],
  ['cashbook', { group: 'business', page: '/accounting/kassenbuch' }],
  ['dunning', { group: 'business', page: '/accounting/dunning' }],
  ['fixed-assets', { group: 'business', page: '/accounting/assets' }],
  ['tax-reports', { group: 'business', page: '/accounting/reports' }],
  ['accounting-profitability', { group: 'business', page: '/accounting/profitability' }],
  ['document-layouts', { group: 'business', page: '/accounting/layout' }],
  ['accounting-overview', { group: 'business', page: '/accounting/overview' }],
  ['power-calculator', { group: 'tools', page: '/tools/power-calculator' }],
  ['lens-coverage', { group: 'tools', page: '/tools/lens-coverage' }],
  ['pdf-tools', { group: 'tools', page: '/pdf-tools' }],
  ['workflow-editor', { group: 'tools', page: '/pdf-tools/workflow-editor' }],
  ['dof-simulator', { group: 'tools', page: '/tools/dof-simulator' }],
  ['frame-line-composer', { group: 'tools', page: '/tools/frame-line-composer' }],
  ['diopter-calculator', { group: 'tools', page: '/tools/diopter-calculator' }],
  ['shimming-guide', { group: 'tools', page: '/tools/shimming-guide' }],
  ['data-offload', { group: 'data', page: '/data-management' }],
  ['offload-history', { group: 'data', page: '/data-management/history' }],
  ['backup-restore', { group: 'data', page: '/settings#backup' }],
  ['theme-appearance', { group: 'data', page: '/settings#appearance' }],
  ['privacy-settings', { group: 'data', page: '/settings#backup' }],
  ['import-export', { group: 'data', page: '/settings#backup' }],
  ['cloud-sync', { group: 'data', page: '/settings#cloud', needs: ['account'] }],
  ['conflict-resolution', { group: 'data', page: 'project/activity' }],
  ['two-factor-auth', { group: 'data', page: '/settings#account', needs: ['account'] }],
])
