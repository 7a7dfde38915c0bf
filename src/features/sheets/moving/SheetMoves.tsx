/*
 * Lets a line of the table, or a step title alone, be dragged onto another line by mouse, touch or
 * keyboard, through dnd-kit. A MoveHandle stores its kind and place as drag data, and itemOf reads
 * them back for the drag handlers, the spoken announcements and each DropPlace. A DropPlace
 * registers its place as its droppable id, which becomes the target passed to `onMove` when the
 * drag ends. Handles and drop places have to stand inside SheetMoves, whose DndContext connects
 * them. The order itself is changed by whoever supplies `onMove`.
 */
import {
  closestCenter,
  DndContext,
  DragOverlay,
  KeyboardSensor,
  MouseSensor,
  pointerWithin,
  TouchSensor,
  useDraggable,
  useDroppable,
  useSensor,
  useSensors,
  type Active,
  type CollisionDetection,
} from '@dnd-kit/core';
import { useState, type ReactNode } from 'react';
import css from './SheetMoves.module.css';

/** A line of the sheet, or the title of a step alone. */
export interface MovedItem {
  readonly kind: 'row' | 'title';
  /**
   * Counted from 0, whereas the spoken messages add 1.
   */
  readonly place: number;
}

interface SheetMovesProps {
  children: ReactNode;
  onMove: (item: MovedItem, to: number) => void;
  /** What the finger carries. */
  nameOf: (item: MovedItem) => ReactNode;
  longPress?: boolean;
}

/** Within it lines and titles are carried by their handles and laid down on other lines. */
export function SheetMoves({ children, onMove, nameOf, longPress }: SheetMovesProps) {
  const [carried, setCarried] = useState<MovedItem>();
  // A mouse must travel 4 pixels before a drag starts, so a plain click on a handle is none. With
  // `longPress` a finger must rest 300 ms and stray no more than 8 pixels, which leaves quick
  // swipes to scrolling.
  const sensors = useSensors(
    useSensor(MouseSensor, { activationConstraint: { distance: 4 } }),
    useSensor(TouchSensor, { activationConstraint: longPress ? { delay: 300, tolerance: 8 } : { distance: 4 } }),
    useSensor(KeyboardSensor),
  );
  return (
    <DndContext
      sensors={sensors}
      collisionDetection={underFinger}
      accessibility={{ announcements: spoken, screenReaderInstructions: { draggable: instructions } }}
      onDragStart={({ active }) => setCarried(itemOf(active))}
      onDragCancel={() => setCarried(undefined)}
      onDragEnd={({ active, over }) => {
        setCarried(undefined);
        const item = itemOf(active);
        // Without `over` the item was let go outside every drop place and nothing moves. `accepts`
        // is not consulted here, so `onMove` also hears of places that refused the item.
        if (item && over) onMove(item, Number(over.id));
      }}
    >
      {children}
      <DragOverlay dropAnimation={null}>
        {carried && <span className={css.carried}>{nameOf(carried)}</span>}
      </DragOverlay>
    </DndContext>
  );
}

/**
 * A keyboard drag has no pointer coordinates, so the nearest centre decides there; with a pointer,
 * only a place right under it counts.
 */
const underFinger: CollisionDetection = (moved) => (moved.pointerCoordinates ? pointerWithin : closestCenter)(moved);

const instructions =
  "Appuyez sur la barre d'espace pour prendre, déplacez avec les flèches, puis appuyez de nouveau pour poser. Échap laisse à sa place.";

interface Moved {
  active: Active;
  over?: { id: unknown } | null;
}
const named = ({ active }: Moved): string => {
  const { kind, place = 0 } = itemOf(active) ?? {};
  return kind === 'title' ? `L'intitulé de la ligne ${place + 1}` : `La ligne ${place + 1}`;
};
const lineUnder = ({ over }: Moved): string => (over ? ` sur la ligne ${Number(over.id) + 1}` : '');
const spoken = {
  onDragStart: (moved: Moved) => `${named(moved)} : déplacez avec les flèches.`,
  // The text from lineUnder brings its own leading space, and so does the fallback: place 2 over
  // id 4 gives "La ligne 3 : sur la ligne 5."
  onDragOver: (moved: Moved) => `${named(moved)} :${lineUnder(moved) || ' hors du déroulement'}.`,
  onDragEnd: (moved: Moved) => `${named(moved)} : fin du déplacement${lineUnder(moved)}.`,
  onDragCancel: (moved: Moved) => `${named(moved)} reste à sa place.`,
};

const itemOf = (active: Active | null): MovedItem | undefined => active?.data.current as MovedItem | undefined;

interface DropPlaceProps {
  place: number;
  accepts: (item: MovedItem) => boolean;
  /** Told what is being carried, and whether it may be laid down here. */
  children: (carried: { item: MovedItem; accepted: boolean } | undefined) => ReactNode;
  testId?: string;
}

export function DropPlace({ place, accepts, children, testId }: DropPlaceProps) {
  const { setNodeRef, isOver, active } = useDroppable({ id: place });
  const item = itemOf(active);
  const accepted = item !== undefined && accepts(item);
  return (
    <div ref={setNodeRef} className={css.place} data-over={(isOver && accepted) || undefined} data-testid={testId}>
      {children(item && { item, accepted })}
    </div>
  );
}

interface MoveHandleProps extends MovedItem {
  /** What a screen reader says, and what a mouse that rests on it shows. */
  label: string;
  className?: string | undefined;
  children: ReactNode;
  testId?: string;
}

export function MoveHandle({ kind, place, label, className, children, testId }: MoveHandleProps) {
  const item: MovedItem = { kind, place };
  // The kind is part of the id because a line and its title can both have a handle at the same
  // place: `row-3` and `title-3` stay distinct.
  const { attributes, listeners, setNodeRef, isDragging } = useDraggable({ id: `${kind}-${place}`, data: { ...item } });
  return (
    <button
      type="button"
      ref={setNodeRef}
      className={`${css.handle} ${className ?? ''}`}
      data-dragged={isDragging || undefined}
      data-testid={testId}
      {...attributes}
      {...listeners}
      aria-roledescription="poignée"
      aria-label={label}
      title={label}
    >
      {children}
    </button>
  );
}
