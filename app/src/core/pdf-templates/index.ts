// Which layout a business paper gets.

export { getLayoutTemplate, useLayoutTemplateResolver } from './layoutTemplate'
