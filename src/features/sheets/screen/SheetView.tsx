/*
 * Brings the sheet's page together with its notices, line commands, zoom, picture settings and
 * final actions. SheetWork holds the draft, images and validation; this component subscribes to
 * them and passes changes back through its methods. The screen is in one of two modes: normally
 * taps choose lines and pictures, while moving turns those taps off and shows the whole page with
 * handles. The chosen line and the mode decide which footer is shown.
 */
import { Pencil } from 'lucide';
import {
  useCallback,
  useEffect,
  useRef,
  useState,
  useSyncExternalStore,
  type CSSProperties,
  type ReactNode,
} from 'react';
import { useApp } from '../../../app';
import { textOf } from '../../../data/json';
import { routes } from '../../../routes';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { useLeaveGuard, useNotifier, useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { TextButton } from '../../../ui/TextButton';
import { PupilSheetButton } from '../../documents';
import { cellText } from '../model/cellText';
import type { SheetSource } from '../model/generation';
import type { PictureId } from '../page/pageContext';
import { SheetPage } from '../page/SheetPage';
import { ScreenPictures } from '../pictures/sheetPictures';
import { sheetCapabilities, type SheetCapabilities } from '../requests/capabilities';
import { MovingActions, RowActions } from './ActionBar';
import { hasPictures } from './imageChoices';
import { ImagePanel } from './ImagePanel';
import { askToLeaveSheet, saveFromTrash } from './leaving';
import { movableRow, MovingRows } from './MovingRows';
import { PictureSizeSheet, type PictureSizeAnswer } from './PictureSizeSheet';
import { SheetCommands } from './SheetCommands';
import { ReadAgainBanner, Warnings } from './SheetNotices';
import css from './SheetView.module.css';
import type { SheetWork } from './SheetWork';
import { useRowCommands } from './useRowCommands';
import { useSheetZoom } from './useSheetZoom';
import { ZoomBar } from './ZoomBar';

/** The sheet as the printed page, with all that is done with it. */
export function SheetView({ work, source }: { work: SheetWork; source: SheetSource }) {
  const app = useApp();
  const { navigator } = useRoute();
  const draft = useNotifier(work.shown);
  const capabilities = useCapabilities(source);
  const images = useNotifier(work.images);
  const isValidated = useNotifier(work.validated) !== undefined;
  // The initializer function makes one instance for the life of the screen; the effect below
  // releases it when the screen goes.
  const [pictures] = useState(() => new ScreenPictures(app));
  useEffect(() => () => pictures.release(), [pictures]);

  const room = useRef<HTMLDivElement>(null);
  const zoom = useSheetZoom(app.platform.preferences, room);
  /** The zoom to go back to once lines are moved. */
  const [zoomBefore, setZoomBefore] = useState<number>();
  // The remembered zoom doubles as the mode: a number means that lines are being moved, undefined
  // that they are not.
  const moving = zoomBefore !== undefined;
  const startMoving = () => {
    // The zoom is remembered before the whole page is shown, since that changes it.
    setZoomBefore(zoom.zoom);
    zoom.showWholePage();
  };
  const row = useRowCommands(draft, startMoving);
  const endMoving = () => {
    // Called from the footer of the moving mode, where zoomBefore is set. The chosen line is
    // cleared as well, so that ending the mode doesn't bring its command bar back.
    zoom.set(zoomBefore!);
    setZoomBefore(undefined);
    row.clear();
  };
  // What is done with a line comes up from below, and would cover it.
  useEffect(() => {
    if (row.place !== undefined) room.current?.querySelector(`[data-line="${row.place}"]`)?.scrollIntoView(nearby);
  }, [row.place, moving]);

  const ask = useCallback(() => askToLeaveSheet(navigator, work), [navigator, work]);
  // The snapshot is a boolean, so repeated reads compare equal and a notification from the draft
  // causes a render only when the answer changes. The guard on leaving depends on it.
  const unsaved = useSyncExternalStore(draft.subscribe, () => work.hasUnsavedCorrections());
  useLeaveGuard(unsaved, ask);

  // A picture's own size wins over the common one. With the sheet at "moyenne" and an own
  // "petite", the result is "petite"; once that entry is deleted it is "moyenne", and follows
  // later changes of the sheet.
  const sizeOf = useCallback((picture: PictureId) => images.own.get(picture) ?? images.size, [images]);
  const choosePictureSize = async (picture: PictureId) => {
    const own = images.own.get(picture);
    const answer = await navigator.show<PictureSizeAnswer>(<PictureSizeSheet own={own} ofSheet={images.size} />);
    // Closed without an answer: the sizes stay as they were.
    if (!answer) return;
    // Read from the work again, because `images` dates from the render in which the picture was
    // tapped. A copy is changed, so the map now in use stays intact until chooseImages receives
    // the new one.
    const sizes = new Map(work.images.value.own);
    if (answer === 'sheet') sizes.delete(picture);
    else sizes.set(picture, answer);
    work.chooseImages({ own: sizes });
  };
  const openEditor = () => {
    // The choice of a line is dropped before the editor opens, since lines may have other places
    // when the teacher returns.
    row.clear();
    const onValidate = () => void saveFromTrash(navigator, work, work.validate);
    void navigator.open(routes.sheetEditor, { draft, canReorder: capabilities.reorder, onValidate });
  };

  // While lines are moved, taps on cells and pictures have no handler, so they can't compete with
  // dragging. If the backend can't reorder, the lines also get no handles, and the footer says
  // why.
  const page = (
    <SheetPage
      draft={draft}
      pictures={pictures}
      picturesShown={images.shown}
      sizeOf={sizeOf}
      onCell={moving ? undefined : row.touch}
      onPicture={moving ? undefined : choosePictureSize}
      selected={moving ? undefined : row.place}
      aroundRow={moving && capabilities.reorder ? (place, line) => movableRow(draft, place, line) : undefined}
    />
  );
  let footer: ReactNode;
  // Moving is tested first because a line may still be chosen during it. Otherwise the line
  // commands need a chosen line and a sheet that isn't validated; in the remaining cases there is
  // no footer.
  if (moving)
    footer = (
      <MovingActions
        draft={draft}
        canReorder={capabilities.reorder}
        onUndo={() => void draft.undo()}
        onEnd={endMoving}
      />
    );
  else if (row.place !== undefined && !isValidated)
    footer = <RowActions draft={draft} place={row.place} canRestructure={capabilities.restructure} {...row.commands} />;

  return (
    <Page header={<ScreenHeader title="Résultat" />} footer={footer}>
      {!isValidated && <ReadAgainBanner />}
      {work.isResumed && (
        <NoticeCard tone="neutre" message="Vos corrections qui n'étaient pas enregistrées ont été reprises." />
      )}
      <Warnings warnings={work.answer.warnings ?? []} />
      {!isValidated && (
        <>
          <p className="body-text">
            Touchez une ligne pour la choisir, puis une case pour la corriger en grand. «&nbsp;Déplacer&nbsp;»
            réorganise les lignes et les intitulés. L'éditeur en grands caractères reste disponible.
          </p>
          <TextButton
            look="outlined"
            icon={Pencil}
            label="Modifier et réorganiser"
            onTap={openEditor}
            testId="ouvrir_editeur"
          />
        </>
      )}
      <ZoomBar zoom={zoom} />
      <div ref={room} className={css.room} style={{ '--cm': `${zoom.zoom}px` } as CSSProperties}>
        <div className={css.paper}>{moving ? <MovingRows draft={draft}>{page}</MovingRows> : page}</div>
      </div>
      {hasPictures(draft.model) && <ImagePanel images={images} onChange={(change) => work.chooseImages(change)} />}
      <PupilSheetButton
        asset={textOf(draft.sheet['feuille_eleve'])}
        level={cellText(draft.sheet['niveau'])}
        lesson={cellText(draft.sheet['position'])}
      />
      <SheetCommands work={work} onReturnToProgramme={source.returnToProgramme} />
    </Page>
  );
}

/**
 * With "nearest" a line already in view doesn't scroll, and one outside moves no further than
 * needed.
 */
const nearby: ScrollIntoViewOptions = { block: 'nearest', inline: 'nearest' };

/** A sheet kept on the phone may be changed in every way; for others the backend says what it takes. */
function useCapabilities({ save }: SheetSource): SheetCapabilities {
  const app = useApp();
  const onPhone = save !== undefined;
  // Both start as false for a sheet that the backend keeps, so nothing is offered that it might
  // refuse until its answer arrives.
  const [capabilities, setCapabilities] = useState({ reorder: onPhone, restructure: onPhone });
  useEffect(() => {
    if (!onPhone) void app.service(sheetCapabilities)().then(setCapabilities);
  }, [app, onPhone]);
  return capabilities;
}
