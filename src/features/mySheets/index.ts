import { createElement } from 'react';
import type { App } from '../../app';
import { homeSections } from '../home';
import { LastWorkSection } from './home/LastWorkSection';

export { fetchSheets, sheetList } from './list/sheetList';

export const showLastWork = (app: App): void =>
  app.service(homeSections).put('dernier_travail', createElement(LastWorkSection));
