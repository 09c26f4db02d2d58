import { getAppOrigin } from '@/shared/utils/getAppOrigin'

const name = 'Power Calculator'
const description =
  'Calculate cinema camera power draw, battery runtime, and visualize connection diagrams — no project required.'

/** What search engines read of the page, which people find without knowing the application. */
export function calculatorHead() {
  const origin = getAppOrigin()
  const schema = { '@context': 'https://schema.org' }
  const crumb = (position: number, label: string, item?: string) => ({
    '@type': 'ListItem',
    position,
    name: label,
    ...(item && { item }),
  })
  return {
    description,
    keywords:
      'power calculator, cinema camera, battery runtime, power draw, connection diagram, Arri, RED, Sony',
    allowAi: true,
    jsonLd: [
      {
        ...schema,
        '@type': 'BreadcrumbList',
        itemListElement: [
          crumb(1, 'Home', `${origin}/`),
          crumb(2, 'Tools', `${origin}/tools`),
          crumb(3, name),
        ],
      },
      {
        ...schema,
        '@type': 'SoftwareApplication',
        name,
        applicationCategory: 'UtilitiesApplication',
        operatingSystem: 'Web',
        url: `${origin}/tools/power-calculator`,
        description,
        offers: { '@type': 'Offer', price: '0', priceCurrency: 'EUR' },
        isPartOf: { '@type': 'WebApplication', name: 'Kelvora', url: `${origin}/` },
      },
    ],
  }
}
