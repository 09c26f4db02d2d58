import { HardDrive, Laptop, Smartphone } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components'
import { useHashTarget } from '@/shared/hooks/ui/useHashTarget'
import { classNames } from '@/shared/utils/classNames'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'
import { featureGroups } from './featureGroups'
import { LandingCallToAction } from './LandingCallToAction'
import { LandingFeatureTile } from './LandingFeatureTile'
import { LandingFlowShowcase } from './LandingFlowShowcase'
import { LandingKnowledgeBase } from './LandingKnowledgeBase'
import { LandingLogo } from './LandingLogo'
import { LandingPicture } from './LandingPicture'
import { LandingSectionHeading } from './LandingSectionHeading'
import './LandingRoute.css'

/** Tells strangers what Kelvora is, for whom, and how to begin. */
export default function LandingRoute() {
  const { t } = useTranslation()
  useHashTarget()
  const lead = t(
    'landing.hero.text',
    'Kelvora is for camera crews: put the cameras together, see if the batteries last, and send the rental house a list it can pick from.',
  )
  return (
    <div className="landing">
      <SeoHead
        title={t('landing.title', 'Plan your shoot')}
        description={lead}
        allowAi
        jsonLd={{
          '@context': 'https://schema.org',
          '@type': 'WebApplication',
          name: 'Kelvora',
          description: lead,
          url: `${getAppOrigin()}/landing`,
          applicationCategory: 'BusinessApplication',
        }}
      />
      <Hero lead={lead} />
      {featureGroups.map(({ id, eyebrow, title, subtitle, picture, items }, place) => (
        <section
          key={id}
          id={`about-${id}`}
          className={classNames('landing-band', place % 2 === 0 && 'is-muted')}
          aria-labelledby={id}
        >
          <LandingSectionHeading
            id={id}
            eyebrow={t(`landing.groups.${id}.eyebrow`, eyebrow)}
            title={t(`landing.groups.${id}.title`, title)}
            subtitle={t(`landing.groups.${id}.subtitle`, subtitle)}
          />
          <div className="landing-row">
            {picture ? (
              <LandingPicture
                name={id}
                alt={t(`landing.groups.${id}.picture`, picture)}
                width={640}
                height={420}
                phone={{ width: 390, height: 330 }}
              />
            ) : (
              <LandingFlowShowcase
                steps={[
                  { icon: Smartphone, label: t('landing.flow.entered', 'Entered on set') },
                  { icon: HardDrive, label: t('landing.flow.saved', 'Saved on your phone') },
                  {
                    icon: Laptop,
                    label: t('landing.flow.synced', 'On your laptop, once there is a network'),
                  },
                ]}
              />
            )}
            <div className="landing-tiles">
              {items.map((item, index) => (
                <LandingFeatureTile key={item.id} groupId={id} item={item} index={index} t={t} />
              ))}
            </div>
          </div>
        </section>
      ))}
      <LandingKnowledgeBase />
      <LandingCallToAction t={t} />
    </div>
  )
}

function Hero({ lead }: { lead: string }) {
  const { t } = useTranslation()
  return (
    <div className="landing-hero">
      <div className="landing-first">
        <LandingLogo className="landing-logo" />
        <div>
          <h1>
            <span>{t('landing.hero.title', 'Plan your shoot.')}</span>{' '}
            <span>{t('landing.hero.promise', 'No network, no account.')}</span>
          </h1>
          <p>{lead}</p>
          <div className="landing-begin">
            <Link to="/" className="ui-button primary landing-go">
              {t('landing.cta.button', 'Plan a shoot')}
            </Link>
            <span>{t('landing.hero.note', 'No account needed. What you enter stays on this device.')}</span>
          </div>
        </div>
      </div>
      <div className="landing-stage">
        <LandingPicture
          className="landing-app"
          name="app"
          alt={t('landing.hero.picture', 'The gear list of a film with three cameras')}
          width={1200}
          height={750}
        />
        <LandingPicture
          className="landing-phone"
          name="phone"
          alt={t('landing.hero.phone', 'The same list on a phone')}
          width={390}
          height={780}
        />
      </div>
    </div>
  )
}
