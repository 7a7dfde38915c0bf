/*
 * Places the daily management section on the welcome screen under a fixed key, using createElement
 * since a .ts file takes no JSX.
 */
import { createElement } from 'react';
import type { App } from '../../app';
import { homeSections } from '../home';
import { DailyManagementSection } from './home/DailyManagementSection';

export const showDailyManagement = (app: App): void =>
  app.service(homeSections).put('gestion_quotidienne', createElement(DailyManagementSection));
