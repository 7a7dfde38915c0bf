/*
 * Lays out the sections for identification, school, activities and conclusion from lists of member
 * names. Each name becomes one field, bound to the content by its part and name, so these sections
 * hold no state of their own. The order of a list is the order on the screen.
 */
import { BookOpen, Building2, FilePenLine, School } from 'lucide';
import { monthAndYear } from '../../../core/days';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { schoolYearOfMonth } from '../content/months';
import { schoolAnswers } from '../content/reportContent';
import css from './editor.module.css';
import { ReportDateField, ReportIntegerField, ReportTextField, ReportYesNoField, useReportForm } from './ReportForm';
import { ReportSection, SubHeading } from './ReportSection';

// The sections that are made of fields alone.

const identification = [
  ...(['ministere', 'drena', 'iepp', 'etablissement', 'code_ecole', 'localite'] as const),
  ...(['directeur', 'contact_directeur'] as const),
];
export function IdentificationSection() {
  // The month belongs to the editing, and the school year is worked out from it, so neither can be
  // typed here.
  const { month } = useReportForm().editing;
  return (
    <ReportSection letter="a" icon={Building2} title="A. Identification de l'établissement">
      {identification.map((name) => (
        <ReportTextField key={name} part="identification" name={name} maxLength={120} />
      ))}
      <p className={css.strong}>
        {frenchSpaces(`Année scolaire : ${schoolYearOfMonth(month)} · Mois : ${monthAndYear(month)}`)}
      </p>
    </ReportSection>
  );
}

/**
 * Kept as literal types, so that a name which is not a whole number of its part fails to compile.
 * The same holds for the lists below.
 */
const rooms = ['nb_classes', 'nb_bureaux_direction', 'nb_logements', 'nb_toilettes'] as const;
const furniture = ['tables_bancs', 'bureaux_maitres', 'chaises_visiteurs', 'armoires', 'tableaux'] as const;
/**
 * These counts are drawn whatever the answer to 'cantine' is.
 */
const canteen = ['rationnaires', 'repas_servis', 'jours_fonctionnement'] as const;
/**
 * Writes to two parts of the content: C1 to C3 to 'ecole', C4 to 'fonctionnement'. Within C4 the
 * test ids differ by kind of field: rm_fonctionnement_gardien for an answer, rm_fonct_repas_servis
 * for a count.
 */
export const SchoolSection = () => (
  <ReportSection
    letter="c"
    icon={School}
    title="C. Renseignements sur l'école"
    subtitle="Infrastructures, locaux, mobilier, fonctionnement"
  >
    <SubHeading text="C1. Infrastructures et installations" />
    <ReportDateField part="ecole" name="date_ouverture" />
    {schoolAnswers.map((name) => (
      <ReportYesNoField key={name} part="ecole" name={name} />
    ))}
    <ReportTextField part="ecole" name="telephone" maxLength={30} keyboard="tel" />
    <SubHeading text="C2. Locaux" />
    <div className={css.pairs}>
      {rooms.map((name) => (
        <ReportIntegerField key={name} part="ecole" name={name} />
      ))}
    </div>
    <SubHeading text="C3. Mobilier scolaire" />
    <div className={css.pairs}>
      {furniture.map((name) => (
        <ReportIntegerField key={name} part="ecole" name={name} />
      ))}
    </div>
    <SubHeading text="C4. Activités et fonctionnement" />
    <ReportYesNoField part="fonctionnement" name="gardien" />
    <ReportYesNoField part="fonctionnement" name="cantine" />
    {canteen.map((name) => (
      <ReportIntegerField key={name} part="fonctionnement" name={name} />
    ))}
    <ReportTextField part="fonctionnement" name="cooperative" lines={3} />
  </ReportSection>
);

/**
 * Whole numbers, drawn before the long texts of the same section.
 */
const organisation = [
  ...(['classes_autorisees', 'classes_fonctionnement', 'plein_temps', 'mi_temps', 'double_vacation'] as const),
];
/**
 * Drawn with three lines each, so they take the limit for long texts, not the one for single
 * lines.
 */
const activities = [
  ...(['raisons_mi_temps', 'classes_double_vacation', 'remarques', 'evenements'] as const),
  ...(['activites_extraordinaires', 'activites_sportives', 'autres_activites'] as const),
];
/**
 * Shares the part 'fonctionnement' with C4 of the school section. The two use different members,
 * so no value has two fields. A change in either copies the part but leaves its other members as
 * they were.
 */
export const ActivitiesSection = () => (
  <ReportSection
    letter="d"
    icon={BookOpen}
    title="D. Fonctionnement pédagogique et activités"
    subtitle="Rubriques adaptables à votre IEPP"
  >
    {organisation.map((name) => (
      <ReportIntegerField key={name} part="fonctionnement" name={name} />
    ))}
    {activities.map((name) => (
      <ReportTextField key={name} part="fonctionnement" name={name} lines={3} />
    ))}
  </ReportSection>
);

/**
 * Four long texts, then the place and date of signature. Unlike the opening date of the school,
 * the signature date cannot go further back than the usual past days. The closing paragraph is
 * fixed text and writes nothing to the content.
 */
export const ConclusionSection = () => (
  <ReportSection letter="f" icon={FilePenLine} title="F. Conclusion et observations">
    {(['bilan', 'difficultes', 'mesures', 'suggestions'] as const).map((name) => (
      <ReportTextField key={name} part="conclusion" name={name} lines={4} />
    ))}
    <ReportTextField part="conclusion" name="lieu" maxLength={60} />
    <ReportDateField part="conclusion" name="date_signature" />
    <p className={css.reserved}>
      {frenchSpaces(
        "Observations de l'IEPP : espace réservé à la hiérarchie, laissé vide sur le document. Aucune signature ni aucun cachet ne sont ajoutés par l'application.",
      )}
    </p>
  </ReportSection>
);
