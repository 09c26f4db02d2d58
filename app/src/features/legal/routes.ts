/*
 * Ties the paths of the legal pages to route components that are loaded on demand.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

/**
 * Shared by two paths, so that the English and the German word lead to the same page under the
 * same route name.
 */
const imprint = { name: 'ImprintRoute', load: () => import('./ImprintRoute') }

/**
 * load is a function, so a page's module is fetched when it is called and not when this list is
 * read. The spread adds name and load to each of the two imprint paths.
 */
export const routes: FeatureRoute[] = [
  { path: '/privacy-policy', name: 'PrivacyPolicyRoute', load: () => import('./PrivacyPolicyRoute') },
  { path: '/terms-of-service', name: 'TermsOfServiceRoute', load: () => import('./TermsOfServiceRoute') },
  { path: '/imprint', ...imprint },
  { path: '/impressum', ...imprint },
]
