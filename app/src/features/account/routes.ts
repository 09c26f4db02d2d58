import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/signin', name: 'SignInRoute', load: () => import('./SignInRoute') },
  { path: '/signup', name: 'SignUpRoute', load: () => import('./SignUpRoute') },
  { path: '/forgot-password', name: 'ForgotPasswordRoute', load: () => import('./ForgotPasswordRoute') },
  { path: '/new-password', name: 'NewPasswordRoute', load: () => import('./NewPasswordRoute') },
  { path: '/auth/callback', name: 'AuthCallbackRoute', load: () => import('./AuthCallbackRoute') },
]
