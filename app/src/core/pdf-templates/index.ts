export { getLayoutTemplate, useLayoutTemplateResolver } from './layoutTemplate'
