import { tools, type Place } from '../mainScreens';

export interface HomeTool extends Place {
  /** Names the tool wherever a choice of tools is kept: it stays as it is where the title changes. */
  readonly key: string;
}

const tile = (tool: Place, key = tool.title): HomeTool => ({ ...tool, key });

/** All tools that the welcome screen can show, in their order. */
export const homeToolTiles: readonly HomeTool[] = [
  tile(tools.timetable),
  tile(tools.programme, 'Programme'),
  tile(tools.dictionary),
  tile(tools.converter),
  tile(tools.conjugation),
  tile(tools.distribution),
  tile(tools.subjects, 'Proposition de sujets'),
  tile(tools.diagrams, 'Schéma de sciences'),
  tile(tools.dictations),
  tile(tools.poems),
  tile(tools.tips),
  tile(tools.exercises),
  tile(tools.study),
  tile(tools.documents),
  tile(tools.register),
  tile(tools.journal),
  tile(tools.training),
];
