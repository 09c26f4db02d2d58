import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { getAppState, getPreference } from '@/core/state'
import { useNewProjectFormFlag } from '@/features/dashboard'
import { type Translate, useTranslation } from '@/i18n'
import { useUiContext } from '@/shared/contexts/appContexts'
import { useActiveProjectTab } from '@/shared/hooks/projects/useActiveProjectTab'
import { useUndoRedo } from '@/shared/hooks/projects/useUndoRedo'
import { useUndoRedoShortcuts } from '@/shared/hooks/projects/useUndoRedoShortcuts'
import { eventBus } from '@/shared/services/eventBus'
import { pageActions, paperOf } from '@/shared/services/pageActions'
import { showToast } from '@/shared/services/showToast'
import { holdFirstLetter, holdTyping, notePress } from '@/shared/utils/holdTyping'
import { isApplePlatform } from '@/shared/utils/isApplePlatform'
import { isDialogOpen } from '@/shared/utils/isDialogOpen'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'
import { watchForScans } from '@/shared/utils/scannerKeys'
import { actionOf, chordOf, type ShortcutAction } from '@/shared/utils/shortcuts'
import { storageService } from '../boot/loadAppState'
import { focusMain } from '../layout/mainPart'
import { isPageBuilt } from '../layout/navigation'
import { useOpenProject } from '../layout/useOpenProject'
import { useSearchOffer } from '../layout/useSearchOffer'
import { resolveTheme } from '../theme/resolveTheme'
import { pageForLetter } from './pageForLetter'

/** Between G and the letter of a page. */
const sequenceTime = 1500

/** Answers whether the page is a text with a search of its own, which its button opens. */
function searchText(): boolean {
  const button = document.querySelector<HTMLElement>('[data-find]')
  button?.click()
  return button !== null
}

/** Answers whether the page has a search field to go to. */
function focusSearchField(): boolean {
  const field = document.querySelector<HTMLInputElement>('main input[type="search"]')
  field?.focus()
  field?.select()
  return field !== null
}

const isSearchField = (target: EventTarget | null) =>
  target instanceof HTMLInputElement && target.type === 'search'

/** Saves at once. Everything is saved as it is typed: this is for those who want to see it. */
async function saveNow(t: Translate): Promise<void> {
  try {
    await storageService.saveNow(getAppState())
    showToast({ type: 'success', message: t('storage.saved', 'Saved on this device'), duration: 2000 })
  } catch {
    // A failed save is announced as long as it lasts.
  }
}

/** The shortcuts that hold on every page. */
export function KeyboardShortcuts() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const location = useLocation()
  const onHelp = location.pathname.startsWith('/help')
  const { setShowNewProjectForm } = useNewProjectFormFlag(false, location, navigate)
  const { theme, setTheme } = useUiContext()
  const project = useOpenProject()
  const isTemplate = location.pathname.startsWith('/templates/')
  const isTab = useActiveProjectTab()?.id === 'gear-list'
  const isGearList = isTemplate || (project !== null && isTab)
  const openSearch = useSearchOffer()
  const sequenceEnds = useRef(0)
  const typedInto = useRef<Element | null>(null)
  /** A hand scanner types the address on a label: its letters are no shortcuts. */
  const [isScanned] = useState(watchForScans)

  useUndoRedoShortcuts(useUndoRedo())

  /** Runs an action, and answers whether there was something to do; otherwise the browser may act on the keys. */
  const run = (action: ShortcutAction): boolean => {
    switch (action) {
      case 'new-project':
        holdTyping()
        void setShowNewProjectForm(true)
        return true
      case 'export-pdf':
        if (!project && !paperOf(pageActions.getState())) return false
        eventBus.publish('project:export-pdf')
        return true
      case 'add-item':
        // The gear list opens its row for adding.
        if (!project && !isTemplate) return false
        void navigate(`?${isTemplate ? '' : 'tab=gear-list&'}action=add-item`, { replace: isGearList })
        return true
      case 'save':
        void saveNow(t)
        return true
      case 'find':
        return searchText() || focusSearchField()
      case 'quick-search':
        if (!openSearch) return focusSearchField()
        holdTyping()
        openSearch()
        return true
      case 'collapse-all':
      case 'expand-all':
        if (isGearList) eventBus.publish('gear-list:fold', { isFolded: action === 'collapse-all' })
        return isGearList
      case 'toggle-theme':
        setTheme(resolveTheme(theme) === 'dark' ? 'light' : 'dark')
        return true
      case 'skip-to-main':
        focusMain()
        return true
    }
  }

  const followLetter = (event: KeyboardEvent) => {
    if (event.ctrlKey || event.metaKey || event.altKey || isEditableTarget(event)) return
    // Whoever is filling in a form and misses a field goes on typing: no word may lead away from it.
    if (typedInto.current?.isConnected) return
    // Also while the document still loads: there this key never leads away.
    if (event.key === '/' && location.pathname.startsWith('/documentation')) {
      if (!isDialogOpen() && searchText()) event.preventDefault()
      return
    }
    if (event.key === '?' || event.key === '/') {
      // Within Help the keys lead to its search field.
      if (!isPageBuilt('/help') || isDialogOpen() || (onHelp && !focusSearchField())) return
      event.preventDefault()
      if (!onHelp) void navigate('/help')
      return
    }
    const isSecond = event.timeStamp < sequenceEnds.current
    sequenceEnds.current = event.key.toLowerCase() === 'g' ? event.timeStamp + sequenceTime : 0
    const page = isSecond ? pageForLetter(event.key) : undefined
    if (!page || !isPageBuilt(page) || isDialogOpen()) return
    event.preventDefault()
    void navigate(page)
  }

  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    const isFromScanner = isScanned(event)
    if (event.defaultPrevented) return
    if (holdFirstLetter(event)) return event.preventDefault()
    if (isFromScanner) {
      sequenceEnds.current = 0
      // The Enter after a label would press the button that has the focus.
      if (event.key === 'Enter' && !isEditableTarget(event)) event.preventDefault()
      return
    }
    const own = getPreference<unknown>('keyboardShortcuts', undefined)
    const action = actionOf(chordOf(event, isApplePlatform()), own)
    // Looking for a dialog searches the whole page: only for keys that would do something.
    if (!action) followLetter(event)
    else if (isDialogOpen()) {
      if (action === 'save') event.preventDefault() // The browser would save the page as a file.
    } else if (run(action)) event.preventDefault()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => handleKey(event)
    const noteTyping = (event: Event) => {
      if (isEditableTarget(event) && !isSearchField(event.target)) typedInto.current = event.target as Element
    }
    window.addEventListener('keydown', listen)
    window.addEventListener('input', noteTyping, true)
    window.addEventListener('click', notePress, true)
    return () => {
      window.removeEventListener('keydown', listen)
      window.removeEventListener('input', noteTyping, true)
      window.removeEventListener('click', notePress, true)
    }
  }, [])
  return null
}
