import {
  Archive,
  BriefcaseBusiness,
  FileDown,
  type LucideIcon,
  Plus,
  Settings,
  SunMoon,
  Trash2,
  Users,
} from 'lucide-react'
import { useMemo } from 'react'
import { useStore } from 'zustand'
import { useProjectAccess } from '@/core/collab'
import { showTab } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { useAuthContext, useUiContext } from '@/shared/contexts/appContexts'
import { partsFor } from '@/shared/contexts/partsFor'
import { useAccountingSettings, useSettingsSections } from '@/shared/contexts/registries'
import { useTabChoice } from '@/shared/hooks/projects/useTabsOfProject'
import { eventBus } from '@/shared/services/eventBus'
import { pageActions, paperOf } from '@/shared/services/pageActions'
import { allEntries, innerPages, isPageBuilt } from '../layout/navigation'
import { resolveTheme } from '../theme/resolveTheme'
import { type ContextualAction, getContextualActions } from './matching'
import type { Command } from './result'

const actionIcons: Readonly<Record<ContextualAction['icon'], LucideIcon>> = {
  plus: Plus,
  contacts: Users,
  archive: Archive,
  briefcase: BriefcaseBusiness,
}

/** What people also call a page, in both languages: many mix them. */
const otherNames: Readonly<Record<string, readonly string[]>> = {
  dashboard: ['projects', 'Projekte', 'home', 'Übersicht'],
  calendar: ['schedule', 'Kalender', 'Termine'],
  templates: ['Vorlagen'],
  deviceLibrary: ['devices', 'catalogue', 'Geräte', 'Katalog'],
  ownedGear: [
    'inventory',
    'my gear',
    'my things',
    'lend',
    'Inventar',
    'mein Gear',
    'meine Sachen',
    'Lager',
    'verleihen',
  ],
  subrentals: ['lend', 'rent out', 'hire out', 'verleihen', 'vermieten', 'ausleihen'],
  rentalHouses: ['rental', 'Verleih', 'Verleihe'],
  contacts: ['people', 'crew', 'customers', 'clients', 'Adressbuch', 'Kontakte', 'Kunden', 'Kunde anlegen'],
  quotes: ['write a quote', 'Angebot schreiben'],
  invoices: ['write an invoice', 'bill', 'Rechnung schreiben'],
  productionDashboard: ['analytics', 'figures', 'Auswertung', 'Zahlen'],
  powerCalculator: ['runtime', 'Laufzeit', 'Strom'],
  cameraTools: ['simulators', 'Simulatoren'],
  dofSimulator: ['DoF', 'Tiefenschärfe', 'hyperfocal'],
  diopterCalculator: ['close-up', 'Dioptrien', 'Vorsatzlinse'],
  frameLineComposer: ['framelines', 'leader', 'aspect ratio', 'Bildformat'],
  lensCoverage: ['image circle', 'Bildkreis'],
  filmLengthCalculator: ['footage', 'roll', 'Filmrolle'],
  shimmingGuide: ['flange', 'back focus', 'Shims'],
  settings: ['preferences', 'options', 'Einstellungen', 'Optionen'],
}

const boards = [
  { to: '/archived', page: 'archived', title: 'Archived', icon: Archive },
  { to: '/trash', page: 'trash', title: 'Trash', icon: Trash2 },
]

export interface OpenPlace {
  pathname: string
  project: { id: string; name: string; isActive: boolean } | null
}

/** Everything that the quick switcher offers besides records. What is not built is not offered. */
export function useCommands({ pathname, project }: OpenPlace) {
  const { t } = useTranslation()
  const tabs = useTabChoice(project?.id)
  const { canEdit } = useProjectAccess(project?.id)
  const sections = useSettingsSections()
  const accountingSettings = useAccountingSettings()
  const { user } = useAuthContext().auth
  const { theme, setTheme } = useUiContext()
  const isSignedIn = Boolean(user)

  const paper = useStore(pageActions, (state) => paperOf(state)?.label)

  return useMemo(() => {
    const hasPlace = (route: string) => {
      const { pathname: path, searchParams } = new URL(route, location.origin)
      const tab = searchParams.get('tab')
      return isPageBuilt(path) && (!tab || tabs.some(({ id }) => id.replaceAll('-', '') === tab))
    }
    const actions = getContextualActions(project?.id, pathname, t)
      .filter(({ id, route }) => hasPlace(route) && (id !== 'ctx-archive-project' || project?.isActive))
      .map(({ id, label, route, icon }): Command => ({ id, label, to: route, icon: actionIcons[icon] }))

    const pages = [...allEntries, ...innerPages, ...boards].map(
      ({ to, page, title, icon }): Command => ({
        id: to,
        label: t(`navigation.pages.${page}`, title),
        keywords: [title, ...(otherNames[page] ?? [])],
        icon,
        to,
      }),
    )
    const places = project
      ? tabs.map(
          ({ id, titleKey, title, icon, isShown }): Command => ({
            id: `tab-${id}`,
            label: t(titleKey, title),
            detail: project.name,
            keywords: [title],
            icon,
            to: `/project/${project.id}?tab=${id}`,
            // Whoever looks for a tab wants to find it again.
            ...(!isShown && canEdit && { run: () => showTab(project.id, id) }),
          }),
        )
      : []
    const settingsName = t('navigation.pages.settings', 'Settings')
    const settings = sections.flatMap((section) =>
      [section, ...partsFor(section, isSignedIn)].map(
        ({ id, titleKey, title }): Command => ({
          id: `settings-${id}`,
          label: t(titleKey, title),
          detail: settingsName,
          keywords: [title],
          icon: Settings,
          to: `/settings#${id}`,
        }),
      ),
    )
    const ofAccounting = accountingSettings.map(
      ({ id, titleKey, title }): Command => ({
        id: `accounting-settings-${id}`,
        label: t(titleKey, title),
        detail: t('navigation.pages.accounting', 'Accounting'),
        keywords: [title],
        icon: Settings,
        to: `/settings/accounting/${id}`,
      }),
    )
    const deeds: Command[] = [
      {
        id: 'new-project',
        label: t('dashboard.new', 'New Project'),
        keywords: ['create project', 'Projekt anlegen'],
        icon: Plus,
        to: '/?action=new',
      },
      {
        id: 'toggle-theme',
        label: t('settings.keyboard.toggle-theme', 'Light or dark'),
        keywords: ['dark mode', 'theme', 'Dunkel', 'Hell'],
        icon: SunMoon,
        run: () => setTheme(resolveTheme(theme) === 'dark' ? 'light' : 'dark'),
      },
    ]
    if (paper) {
      deeds.push({
        id: 'export-pdf',
        label: paper,
        detail: project?.name,
        keywords: ['Export PDF', 'PDF exportieren', 'print', 'Drucken'],
        icon: FileDown,
        run: () => eventBus.publish('project:export-pdf'),
      })
    }
    return { actions, pages, all: [...actions, ...places, ...pages, ...deeds, ...settings, ...ofAccounting] }
  }, [t, tabs, canEdit, sections, accountingSettings, isSignedIn, theme, setTheme, pathname, project, paper])
}
