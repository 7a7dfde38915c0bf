import type { App } from '../../app';
import { openTip } from './openTip';
import { categoryTitle, tips } from './tips';

/** Every tip, for the search: one is proposed each day, but first aid is needed on the day of an accident. */
export async function allTips(app: App) {
  const service = app.service(tips);
  await service.ensureLoaded();
  const state = service.state.value;
  return (state?.entries ?? [])
    .filter(({ active }) => active)
    .map((tip) => ({
      title: tip.title,
      subtitle: [categoryTitle(state, tip.category), tip.subCategory].filter(Boolean).join(' · '),
      keywords: `${tip.hook} ${tip.text}`,
      open: (opened: App) => openTip(opened, tip),
    }));
}
