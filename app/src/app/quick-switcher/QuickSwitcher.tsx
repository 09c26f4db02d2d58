/*
 * A search dialog whose text field keeps the focus while a row in the list below counts as chosen.
 * The query goes to useQuickSearch, which answers with sections; these are flattened into rows,
 * and the chosen key and its position are derived from them on each render. Keys, pointer and
 * buttons change only the query or the key moved to. Opening a row notes its use, closes the
 * dialog and then navigates or runs the command. Since results arrive later than letters, Enter
 * may be remembered until they have settled.
 */
import { CircleX, CornerDownLeft, Search, SpellCheck } from 'lucide-react'
import { type KeyboardEvent, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { personalRanker } from '@/core/search'
import { getPreference } from '@/core/state'
import { useTranslation } from '@/i18n'
import { ModalShell, Tapes } from '@/shared/components'
import { Marked } from '@/shared/components/Marked'
import { isApplePlatform } from '@/shared/utils/isApplePlatform'
import { isComposing } from '@/shared/utils/isComposing'
import { normalizeSearchText } from '@/shared/utils/searchUtils'
import { actionOf, chordOf } from '@/shared/utils/shortcuts'
import { findLabelJumpTarget, labelKey } from './matching'
import type { Result } from './result'
import type { Section } from './sources'
import type { OpenPlace } from './useCommands'
import { hitIdOf, useQuickSearch } from './useQuickSearch'
import './QuickSwitcher.css'

interface QuickSwitcherProps {
  place: OpenPlace
  onClose: () => void
  onGo: (to: string) => void
}

/**
 * The section is part of the key, so the same result id in two sections still gives two rows.
 */
const keyOf = (section: Section, result: Result) => `${section.id}/${result.id}`

/** The result that Enter opens before somebody moves: the one that the query names, else the first. */
function firstChoice(sections: readonly Section[], query: string): string | undefined {
  const target = findLabelJumpTarget(sections, labelKey(normalizeSearchText(query)))
  // Without a target no section matches, and the first item of the first section is taken. With no
  // sections the answer is undefined.
  const section = sections.find(({ id }) => id === target?.sectionId) ?? sections[0]
  const result = section?.items[target?.itemIndex ?? 0]
  return section && result && keyOf(section, result)
}

/** A field that finds any project, item, device, page or command. */
export default function QuickSwitcher({ place, onClose, onGo }: QuickSwitcherProps) {
  const { t } = useTranslation()
  const [query, setQuery] = useState('')
  // Null as long as the choice is left to firstChoice. It holds a key and not an index, so the
  // choice stays on its row when late results shift the list.
  const [movedTo, setMovedTo] = useState<string | null>(null)
  const { sections, asked, meant, isSettled } = useQuickSearch(query, place)
  const field = useRef<HTMLInputElement>(null)
  const list = useRef<HTMLDivElement>(null)
  // Tells the shell not to give the focus back to where it was once a result was opened. A ref
  // will do, as nothing shown depends on it.
  const hasGone = useRef(false)
  /** Enter was pressed before there was anything to open for the last letter. */
  const opensNext = useRef(false)

  // One list across all sections, so arrows can cross from one to the next. After a section of two
  // items, the first item of the following one has index 2.
  const rows = useMemo(
    () =>
      sections.flatMap((section) =>
        section.items.map((item) => ({ key: keyOf(section, item), section, item })),
      ),
    [sections],
  )
  // With a suggested spelling, the first choice and the marked letters go by that word instead of
  // the one typed.
  const marked = meant ?? asked
  // A key that is no longer among the rows is ignored, so the choice never points at something
  // that has left the list.
  const chosen = rows.some(({ key }) => key === movedTo) ? movedTo : firstChoice(sections, marked)
  const position = rows.findIndex(({ key }) => key === chosen)

  // Every new text, be it typed, cleared or suggested, drops the moved choice and a waiting Enter,
  // which were both meant for the text before.
  const type = (text: string) => {
    setQuery(text)
    setMovedTo(null)
    opensNext.current = false
  }
  const open = (section: Section, result: Result) => {
    // Has to be set before onClose, since the shell asks for it when it decides about the focus.
    hasGone.current = true
    const hitId = hitIdOf(section, result)
    // Results without a hit id leave the personal ranking as it is.
    if (hitId) personalRanker.noteUse(hitId)
    onClose()
    if (result.to !== undefined) onGo(result.to)
    result.run?.()
  }
  // An effect event reads the rows and position of the latest render, so the effect below need not
  // run whenever the choice moves.
  const openNext = useEffectEvent(() => {
    const next = rows[position]
    if (!opensNext.current || !next) return
    // Cleared before opening, so one press of Enter opens one result. Without a row the wish
    // stays, and rows that load later can still fulfil it.
    opensNext.current = false
    open(next.section, next.item)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: what loads late brings further rows
  useEffect(() => {
    if (isSettled) openNext()
  }, [isSettled, rows])
  useEffect(() => {
    // Runs after the render, when the attribute is already on the new row. "nearest" leaves the
    // list still if that row is in view.
    const row = chosen && list.current?.querySelector('[aria-selected="true"]')
    if (row) row.scrollIntoView({ block: 'nearest' })
  }, [chosen])

  const handleKey = (event: KeyboardEvent) => {
    // While an input method composes a word, Enter and the arrows belong to it.
    if (isComposing(event)) return
    // Wraps at both ends: with three rows, 3 % 3 gives the first, and -1 stays -1, which at()
    // reads as the last. With no rows the remainder is NaN, at() finds nothing, and the choice
    // becomes null.
    const move = (to: number) => setMovedTo(rows.at(to % rows.length)?.key ?? null)
    const chord = chordOf(event.nativeEvent, isApplePlatform())
    if (event.key === 'ArrowDown') move(position + 1)
    else if (event.key === 'ArrowUp') move(position - 1)
    else if (event.key === 'Enter') {
      // A row that somebody has moved to is meant, whatever else may come.
      const isMeant = isSettled || (chosen === movedTo && asked === query.trim())
      // Before the search settles, only a row moved to counts, and only if the results belong to
      // the current text. Otherwise Enter is remembered for openNext.
      const next = isMeant && rows[position]
      if (next) open(next.section, next.item)
      else opensNext.current = true
    } else if (event.key === 'Tab' && !event.shiftKey && meant) type(meant)
    else if (actionOf(chord, getPreference<unknown>('keyboardShortcuts', undefined)) === 'quick-search')
      onClose()
    else return
    // Reached only by keys handled above: arrows don't move the cursor and Tab doesn't leave the
    // field. Other keys returned earlier and keep their usual effect.
    event.preventDefault()
  }

  return (
    <ModalShell
      isOpen
      onClose={onClose}
      label={t('navigation.pages.search', 'Search')}
      width={640}
      className="quick-switcher"
      data-tour="quick-search-dialog"
      initialFocus={field}
      returnsFocus={() => !hasGone.current}
    >
      <div className="asked">
        <Search aria-hidden="true" />
        <input
          ref={field}
          role="combobox"
          aria-expanded={rows.length > 0}
          aria-controls="quick-switcher-results"
          aria-activedescendant={position >= 0 ? `quick-switcher-${position}` : undefined}
          aria-autocomplete="list"
          aria-label={t('navigation.pages.search', 'Search')}
          placeholder={t('quickSwitcher.placeholder', 'Projects, gear, pages')}
          value={query}
          onChange={(event) => type(event.target.value)}
          onKeyDown={handleKey}
          autoComplete="off"
          autoCorrect="off"
          autoCapitalize="none"
          spellCheck={false}
          enterKeyHint="go"
        />
        <button type="button" className="leave desk" tabIndex={-1} onClick={onClose}>
          <kbd>{t('quickSwitcher.escape', 'Esc')}</kbd>
        </button>
        <button
          type="button"
          className="leave phone"
          aria-label={query ? t('ui.search.clear', 'Clear search') : t('ui.close', 'Close')}
          onClick={() => {
            // One button with two tasks: it closes an empty search, but first clears one with text
            // and puts the cursor back in the field.
            if (!query) return onClose()
            type('')
            field.current?.focus()
          }}
        >
          <CircleX />
        </button>
      </div>
      {meant && (
        <button
          type="button"
          className="meant"
          tabIndex={-1}
          onClick={() => {
            type(meant)
            // The press took the focus to this button, and further typing should go on in the
            // field.
            field.current?.focus()
          }}
        >
          <SpellCheck aria-hidden="true" />
          <span className="grow">
            {t('quickSwitcher.didYouMean', 'Did you mean')} <mark>{meant}</mark>?
          </span>
          <kbd className="desk">{t('quickSwitcher.tab', 'Tab')}</kbd>
        </button>
      )}
      <div
        className="found"
        id="quick-switcher-results"
        role="listbox"
        aria-busy={!isSettled}
        data-query={asked}
        ref={list}
        aria-label={t('quickSwitcher.results', 'Results')}
      >
        {sections.map((section) => (
          // biome-ignore lint/a11y/useSemanticElements: a fieldset is no part of a listbox
          <div key={section.id} role="group" aria-label={section.label}>
            <p className="heading" aria-hidden="true">
              {section.label}
            </p>
            {section.items.map((item) => {
              // The same key finds the row's index for its id, which has to match the
              // aria-activedescendant of the field.
              const key = keyOf(section, item)
              return (
                <Row
                  key={key}
                  id={`quick-switcher-${rows.findIndex((row) => row.key === key)}`}
                  result={item}
                  query={marked}
                  isChosen={key === chosen}
                  onPoint={() => setMovedTo(key)}
                  onOpen={() => open(section, item)}
                />
              )
            })}
          </div>
        ))}
        {!rows.length && isSettled && (
          <p className="none">
            {t('quickSwitcher.nothing', 'Nothing is called “{query}”. Try a shorter word.', { query: asked })}
          </p>
        )}
      </div>
      <p className="keys desk" aria-hidden="true">
        <span>
          <kbd>↑</kbd> <kbd>↓</kbd> {t('quickSwitcher.move', 'Move')}
        </span>
        <span>
          <kbd>↵</kbd> {t('quickSwitcher.open', 'Open')}
        </span>
        <span>
          <kbd>/</kbd> {t('quickSwitcher.deeds', 'Commands')}
        </span>
      </p>
    </ModalShell>
  )
}

interface RowProps {
  id: string
  result: Result
  query: string
  isChosen: boolean
  onPoint: () => void
  onOpen: () => void
}

/**
 * Rows stay out of the tab order, as the focus remains in the field and the choice is told through
 * aria-selected. The chosen row doesn't listen for pointer moves, so moving about within it sets
 * no state.
 */
function Row({ id, result, query, isChosen, onPoint, onOpen }: RowProps) {
  const { label, detail, icon: Icon, cameras = [] } = result
  return (
    <button
      type="button"
      role="option"
      id={id}
      tabIndex={-1}
      aria-selected={isChosen}
      onPointerMove={isChosen ? undefined : onPoint}
      onClick={onOpen}
    >
      <Icon aria-hidden="true" />
      <span className="words">
        <b>
          <Marked text={label} query={query} />
        </b>
        {detail && <small>{detail}</small>}
      </span>
      {cameras.length > 0 && <Tapes cameras={cameras} most={4} />}
      {isChosen && <CornerDownLeft className="enter desk" aria-hidden="true" />}
    </button>
  )
}
