/*
 * Shows a fixed choice of help topics as tiles, each leading to its page in the knowledge base.
 * The titles and descriptions come from the help index of the current language, while the choice
 * and its order are set here.
 */
import { useNavigate } from 'react-router'
import { useTranslation } from '@/i18n'
import { Mascot, useMascotName } from '@/shared/components/mascot'
import { useHelpIndex } from './data/useHelpIndex'
import { KnowledgeBaseTile } from './KnowledgeBaseTile'
import './LandingTopics.css'

/**
 * Ids in the order of the tiles. Each has to match the id of a topic in the index, or it gets no
 * tile.
 */
const forNewcomers = [
  'getting-started',
  'auto-gear',
  'bulk-operations',
  'provider-system',
  'offline-workflow',
  'backup-restore',
]

/** What people ask before and after their first project. */
export default function LandingTopics() {
  const { t, locale } = useTranslation()
  const navigate = useNavigate()
  const topics = useHelpIndex(locale)
  const { name } = useMascotName(t)
  // Without topics the whole section stays away, so no heading stands above an empty space. The
  // hooks have to stay above this line, since React needs them to run in the same order in each
  // render.
  if (!topics?.length) return null
  return (
    <section className="help-landing" aria-labelledby="help-landing-title">
      <header>
        <h2 id="help-landing-title">{t('help.landing.title', 'Answers, before you ask')}</h2>
        <p>
          {t('help.landing.text', 'All help lies on your device, and begins with the page you need it for.')}
        </p>
        <Mascot pose="present" facing={-1} label={name} className="help-figure" />
      </header>
      <div className="help-tiles">
        {forNewcomers.flatMap((id) => {
          // A topic that isn't in the index becomes an empty array, which flatMap drops, so the
          // other tiles close the gap.
          const topic = topics.find((each) => each.id === id)
          return topic ? (
            <KnowledgeBaseTile
              key={id}
              topic={topic}
              onOpen={() => void navigate(`/help/knowledge-base/${id}`)}
            />
          ) : (
            []
          )
        })}
      </div>
    </section>
  )
}
