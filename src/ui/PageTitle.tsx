import {View} from 'react-native';
import {Txt} from './Txt';
import {color} from './theme';

interface PageTitleProps {
  title: string;
  line?: string;
}

/** The title of a page or of a part of it, with an optional line below. */
export const PageTitle = ({title, line}: PageTitleProps) => (
  <View>
    <Txt variant="h1" accessibilityRole="header">
      {title}
    </Txt>
    {line ? (
      <Txt variant="bodyL" color={color.slate}>
        {line}
      </Txt>
    ) : null}
  </View>
);
