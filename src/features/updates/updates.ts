import type { App } from '../../app';
import { PackageUpdates } from './package/packageUpdates';
import { ReloadUpdates } from './reloadUpdates';

/** Where the application's update stands: `app.service(updates)`. */
export const updates = (app: App): PackageUpdates | ReloadUpdates =>
  app.platform.packages.offered ? new PackageUpdates(app) : new ReloadUpdates(app);
