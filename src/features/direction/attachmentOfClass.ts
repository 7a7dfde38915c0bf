import type { ClassWork } from '../../classWork';
import { isOpenAttachment } from '../../core/directorAnswers';
import { directorStatus } from './directorStatus';

/** It is an agreement of the teacher about this class: another one is attached anew. */
export const attachmentOfClass: ClassWork = {
  async noted(app, { record }) {
    const { data: state } = (await app.service(directorStatus).keptState()) ?? {};
    const own = state?.mes_rattachements?.find(
      (one) => one.classroom_id === record.classroom_id && isOpenAttachment(one),
    );
    return own && `rattachement à la direction${own.etablissement ? ` de « ${own.etablissement} »` : ''}`;
  },
};
