import {Image, StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import {color, PageTitle, Pill, space} from '../../../ui';
import '../texts/camera';
import {formStatusWords, shortRaceName} from './formRules';

interface FormHeadProps {
  race: string;
  station: string;
  formType: string;
  photo: string | null | undefined;
  status: string | null | undefined;
}

/** Shows the form's race and station, its status and its photo. */
export function FormHead({race, station, formType, photo, status}: FormHeadProps) {
  const {t} = useT();
  const short = shortRaceName(race);
  const words = status && formStatusWords(status);
  return (
    <>
      <View style={styles.heading}>
        <View style={styles.title}>
          <PageTitle title={short ? t(short) : race} line={station} />
        </View>
        {words && <Pill label={t(words.label)} tone={words.tone} />}
      </View>
      {photo && (
        <Image
          source={{uri: photo}}
          resizeMode="contain"
          accessibilityLabel={t('agent.cam.photoOf', {form: formType})}
          style={styles.photo}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  heading: {flexDirection: 'row', alignItems: 'flex-start', gap: space.m},
  title: {flex: 1, minWidth: 0},
  photo: {height: 260, borderRadius: 22, backgroundColor: color.camera},
});
