import { ChevronDown, ChevronUp } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { summarizePageDiffs } from '@/data/pdf-tools/compare'
import { useTranslation } from '@/i18n'
import { Button, IconButton, InlineErrorMessage, Segmented } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { useOwnButton } from '@/shared/hooks/ui/usePageAction'
import { useToolErrorText } from '../shell/toolErrors'
import { enlarge } from './enlarge'
import { PagePicture } from './PagePicture'
import { PairList } from './PairList'
import { useComparison } from './useComparison'
import './ComparedPages.css'

interface ComparedPagesProps {
  before: File
  after: File
  onBack: () => void
}

/** Two versions beside or over each other, from one difference to the next. */
export function ComparedPages({ before, after, onBack }: ComparedPagesProps) {
  const { t } = useTranslation()
  const errorText = useToolErrorText()
  useOwnButton()
  const [view, setView] = useState<'beside' | 'over'>('beside')
  const { pages, isDone, shown, error, show } = useComparison(before, after)
  const [chosen, setChosen] = useState<{ pair: number; place: number } | null>(null)

  const stops = pages.flatMap(({ missingIn, places }, pair) =>
    missingIn ? [{ pair, place: 0 }] : places.map((_, place) => ({ pair, place })),
  )
  const current = chosen ?? stops[0] ?? { pair: 0, place: 0 }
  const position = stops.findIndex(({ pair, place }) => pair === current.pair && place === current.place)
  const showPair = useEffectEvent(show)
  const hasPages = pages.length > 0
  useEffect(() => {
    if (hasPages) showPair(current.pair)
  }, [hasPages, current.pair])

  if (error) {
    return (
      <section className="ui-card compare-message">
        <InlineErrorMessage message={errorText(error)} />
        <Button onClick={onBack}>{t('pdfTools.compare.others', 'Choose other files')}</Button>
      </section>
    )
  }
  const step = (by: number) => {
    const next = stops[(position + by + stops.length) % stops.length]
    if (next) setChosen(next)
  }
  const pictures = shown?.index === current.pair ? shown : null
  const places = pages[current.pair]?.places ?? []
  const place = places[current.place]
  const { identical, different } = summarizePageDiffs(pages)
  const gone = <p className="no-page muted">{t('pdfTools.compare.noPage', 'This version lacks the page.')}</p>
  const sides = [
    { name: before.name, picture: pictures?.before, label: t('pdfTools.compare.before', 'Before') },
    { name: after.name, picture: pictures?.after, label: t('pdfTools.compare.after', 'After') },
  ]
  const isOver = view === 'over' && pictures?.over
  return (
    <div className="compare">
      <div className="compare-tools">
        <Segmented
          label={t('pdfTools.compare.view', 'View')}
          value={view}
          onChange={setView}
          segments={[
            { value: 'beside', label: t('pdfTools.compare.beside', 'Side by side') },
            { value: 'over', label: t('pdfTools.compare.over', 'Over each other') },
          ]}
        />
        <p role="status" className="grow secondary">
          {!isDone
            ? t('pdfTools.compare.running', 'Comparing page {page}', { page: pages.length + 1 })
            : different
              ? t('pdfTools.compare.summary', 'Pages that differ: {different}, the same: {identical}', {
                  different,
                  identical,
                })
              : t('pdfTools.compare.allSame', 'Both files look the same')}
        </p>
        <Button variant="quiet" onClick={onBack}>
          {t('pdfTools.compare.others', 'Choose other files')}
        </Button>
        <div className="steps">
          {stops.length > 0 && position >= 0 && (
            <b className="desk">
              {t('pdfTools.compare.position', '{place} of {all}', { place: position + 1, all: stops.length })}
            </b>
          )}
          <IconButton
            icon={ChevronUp}
            label={t('pdfTools.compare.previous', 'Previous difference')}
            disabled={!stops.length}
            onClick={() => step(-1)}
          />
          <Button variant="primary" icon={ChevronDown} disabled={!stops.length} onClick={() => step(1)}>
            {t('pdfTools.compare.next', 'Next difference')}
          </Button>
        </div>
      </div>
      <PairList pages={pages} current={current.pair} onChoose={(pair) => setChosen({ pair, place: 0 })} />
      {!pictures ? (
        <div className="compare-waiting">
          <Spinner />
        </div>
      ) : isOver ? (
        <figure className="side is-alone">
          <PagePicture picture={isOver} places={place ? [place] : []} current={place} />
        </figure>
      ) : (
        sides.map(({ name, picture, label }) => (
          <figure key={label} className="side">
            <figcaption title={name}>
              <b>{label}</b> <span className="secondary">{name}</span>
            </figcaption>
            {picture ? <PagePicture picture={picture} places={places} current={place} /> : gone}
            {picture && place && (
              <div className="enlarged">
                <PagePicture
                  picture={picture}
                  places={[place]}
                  current={place}
                  region={enlarge(place, picture.width / picture.height)}
                />
              </div>
            )}
          </figure>
        ))
      )}
    </div>
  )
}
